// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { filledPhrase, gapsIn } from './notices'

/**
 * The empty lecturerName counts as unknown and is filled in as "xxx".
 */
const course = { id: '1', className: '一班', lecturerName: '' }
const lesson = {
  id: '2',
  scheduleName: '$& 静脉输液',
  startTime: '2023-05-07 09:00:00',
  endTime: '2023-05-07 11:00:00',
}

// In a plain replacement string, "$&" would insert the matched placeholder. The second row shows
// that the name arrives unchanged.
test.each([
  ['${classesName} ${startDate} ${startTime}-${endTime}', '一班 2023-05-07 09:00:00-11:00:00'],
  ['${scheduleName}，${scheduleName}', '$& 静脉输液，$& 静脉输液'],
  ['${teacherName}老师等你', 'xxx老师等你'],
])('%s becomes %s', (text, filled) => expect(filledPhrase(text, course, lesson)).toBe(filled))

test('placeholders stay if their class or lesson was not chosen', () => {
  const text = filledPhrase('${classesName}：${scheduleName}，${teacherName}，${scheduleName}', course)
  expect(text).toBe('一班：${scheduleName}，xxx，${scheduleName}')
  // The placeholder occurs twice in the phrase but is reported once.
  expect(gapsIn(`${text}！`, text)).toEqual(['${scheduleName}', 'xxx'])
})

// Gaps are looked for in the phrase's visible text, so neither an empty phrase nor an image
// address yields any.
test.each(['', '<p>一班，上课了</p><img src="/xxx.png">'])(
  'a teacher may write "xxx" into a notice that started as "%s"',
  (phrase) => expect(gapsIn('群昵称改成姓名-xxx医院', phrase)).toEqual([]),
)
