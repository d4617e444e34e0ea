// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { config } from '../common/config'
import { userFile, userPicture } from './trustedSites'

// The site lists are built on each call, so values assigned after the import still count.
Object.assign(config, {
  base_url: 'https://gateway.school.test',
  ossRESSrc: 'https://static.school.test',
  obsStaticSrc: 'https://bucket.school.test/photos',
})

const UPLOAD = 'https://static.school.test/upload/1.png'

test.each([
  UPLOAD,
  'http://static.school.test/upload/1.png',
  'https://bucket.school.test/photos/1.png?x-image-process=image/resize,w_50',
  'https://thirdwx.qlogo.cn/mmopen/1/132',
  '/static/imgs/defaultStudentPhoto.png',
  'blob:https://app.school.test/1',
  'capacitor://localhost/_capacitor_file_/1.png',
])('what a user has chosen loads from %s', (address) => expect(userFile(address)).toBe(address))

// Lookalikes must fail on the parsed host: text before "@" is a user name, backslashes count as
// slashes, and "fakeqlogo.cn" lacks the dot before "qlogo".
test.each([
  'data:image/svg+xml,<svg/>',
  'https://elsewhere.test/1.png',
  '//elsewhere.test/1.png',
  'http:elsewhere.test/1.png',
  '\\\\elsewhere.test/1.png',
  'https://static.school.test.elsewhere.test/1.png',
  'https://static.school.test@elsewhere.test/1.png',
  'https://fakeqlogo.cn/1.png',
  'https://[',
  undefined,
])("it doesn't load from %s", (address) => expect(userFile(address)).toBeUndefined())

// Against an https base this is a relative path, but against `capacitor:` it would name a host.
// Returning the resolved URL makes both agree.
test('an address without "//" loads from the same host in the iPhone app as in a browser', () => {
  const address = userFile('https:elsewhere.test/1.svg')!
  expect(new URL(address, 'capacitor://localhost/').host).toBe('static.school.test')
})

// The height limit is four times the width: 4 × 200 = 800. "/static/../" isn't taken for an app
// picture, because the local pattern allows no dots in folders.
test.each([
  UPLOAD,
  'http://static.school.test/upload/1.png',
  '/static/../upload/1.png',
  `${UPLOAD}#`,
  `${UPLOAD}?x-image-process=image/resize,p_100`,
])('of %s, only a small copy loads', (address) =>
  expect(userPicture(address, 200)).toBe(
    'https://bucket.school.test/photos/upload/1.png?x-image-process=image/resize,w_200,h_800',
  ),
)

// Only pictures on the upload hosts are resized; the gateway's host may be loaded from but isn't
// one of them.
test.each([
  'https://thirdwx.qlogo.cn/mmopen/1/132',
  '/static/imgs/defaultStudentPhoto.png',
  'blob:https://app.school.test/1',
  'https://gateway.school.test/1.png',
])("%s isn't asked for a size", (address) => expect(userPicture(address, 200)).toBe(address))

// 4 × 1920 would be 7680, so the height is capped at 5000.
test('the storage service accepts the size for the full screen', () =>
  expect(userPicture(UPLOAD)).toMatch(/resize,w_1920,h_5000$/))
