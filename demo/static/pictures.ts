import type { painters } from './files'

/** The address of a drawn picture: its kind says who draws it, the words what is on it. */
export const picture = (kind: keyof typeof painters, ...words: string[]) =>
  `/cdn/data/img/${kind}/${words.map(encodeURIComponent).join('-')}.png`
