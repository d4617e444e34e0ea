import { hash } from '../lib/hash'

/** The platform's ids are long texts, past what a number can hold. The same kind and count give the same id in every run. */
export const id = (kind: string, count: number) =>
  `17${10_000_000 + hash(kind, 90_000_000)}${String(count).padStart(9, '0')}`
