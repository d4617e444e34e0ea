// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { config } from '../common/config'
import { userPicture } from './trustedSites'

Object.assign(config, {
  base_url: 'https://gateway.school.test',
  ossRESSrc: 'https://static.school.test',
  obsStaticSrc: 'https://bucket.school.test/photos',
})

test.each([
  'https://static.school.test/upload/1.png',
  'http://static.school.test/upload/1.png',
  'https://bucket.school.test/photos/1.png?x-image-process=image/resize,w_50',
  'https://thirdwx.qlogo.cn/mmopen/1/132',
  '/static/imgs/defaultStudentPhoto.png',
  'blob:https://app.school.test/1',
  'capacitor://localhost/_capacitor_file_/1.png',
])('a picture that a user has chosen loads from %s', (address) => expect(userPicture(address)).toBe(address))

test.each([
  'data:image/svg+xml,<svg/>',
  'https://elsewhere.test/1.png',
  '//elsewhere.test/1.png',
  '\\\\elsewhere.test/1.png',
  'https://static.school.test.elsewhere.test/1.png',
  'https://static.school.test@elsewhere.test/1.png',
  'https://fakeqlogo.cn/1.png',
  'https://[',
  undefined,
])("it doesn't load from %s", (address) => expect(userPicture(address)).toBeUndefined())
