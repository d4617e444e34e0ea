import type { painters } from './files'

/** The address of a drawn picture. `kind` chooses the painter, and the words say what it shows. */
export const picture = (kind: keyof typeof painters, ...words: string[]) =>
  `/cdn/data/img/${kind}/${words.map(encodeURIComponent).join('-')}.png`
