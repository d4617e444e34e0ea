import type { SubjectTestExamItem } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/common/router'
import { isYes, pack } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** The context of a list of tests. Without subject and type, each test has its own. */
export interface TestPlace {
  planclassesId: string
  subjectId?: string
  testType?: string
}

/** Opens a daily, weekly or monthly test if it is unlocked. */
export function goToExam(test: SubjectTestExamItem, place: TestPlace): void {
  if (isYes(test.lock)) return showToast({ title: '任务未解锁', icon: 'none' })
  $goto('TESTEXAM', {
    resourceId: test.examId,
    subjectId: test.subjectId,
    testType: test.type,
    knowId: test.knowId,
    passTime: isYes(test.passTime) ? '1' : '0',
    examUrl: pack(test.examUrl ?? ''),
    stuAnswerUrl: pack(test.stuAnswerUrl ?? ''),
    ...place,
  })
}
