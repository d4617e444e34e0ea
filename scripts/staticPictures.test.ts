import { expect, test } from 'vitest'
import { staticPictures } from './staticPictures'

// Throws if the app's code has a family of pictures that the list lacks.
test("the static host's pictures include those whose names the app puts together", () => {
  const pictures = staticPictures('tln')
  expect(pictures).toContain('static/imgs/logo/tln/vrdLogo.png')
  expect(pictures).toContain('static/imgs/emoji/100.gif')
  expect(pictures.filter((path) => path.includes('$'))).toEqual([])
})
