import { expect, test } from 'vitest'
import { filledPhrase, gapsIn } from './notices'

const course = { id: '1', className: '一班', lecturerName: '' }
const lesson = {
  id: '2',
  scheduleName: '$& 静脉输液',
  startTime: '2023-05-07 09:00:00',
  endTime: '2023-05-07 11:00:00',
}

test.each([
  ['${classesName} ${startDate} ${startTime}-${endTime}', '一班 2023-05-07 09:00:00-11:00:00'],
  ['${scheduleName}，${scheduleName}', '$& 静脉输液，$& 静脉输液'],
  ['${teacherName}老师等你', 'xxx老师等你'],
])('%s becomes %s', (text, filled) => expect(filledPhrase(text, course, lesson)).toBe(filled))

test('placeholders stay if their class or lesson was not chosen', () => {
  const text = filledPhrase('${classesName}：${scheduleName}，${teacherName}，${scheduleName}', course)
  expect(text).toBe('一班：${scheduleName}，xxx，${scheduleName}')
  expect(gapsIn(text)).toEqual(['${scheduleName}', 'xxx'])
})
