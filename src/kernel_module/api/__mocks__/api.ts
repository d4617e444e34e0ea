import { vi } from 'vitest'

/** For tests that answer requests themselves. `underOverlay` shows nothing here. */
export const getAction = vi.fn()
export const postAction = vi.fn()
export const postJson = vi.fn()
export const getOss = vi.fn()
export const downOss = vi.fn()
export const underOverlay = <T>(work: Promise<T>) => work
