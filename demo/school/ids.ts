import { hash } from '../lib/hash'

/**
 * Ids are strings of digits that are too long for a JavaScript number. The same kind and count always give the same id.
 */
export const id = (kind: string, count: number) =>
  `17${10_000_000 + hash(kind, 90_000_000)}${String(count).padStart(9, '0')}`
