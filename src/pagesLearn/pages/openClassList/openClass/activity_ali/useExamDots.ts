import { computed, shallowRef, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { DotExam, ExamDot } from '@/kernel_module/api/paths'
import { RECORDED } from '@/kernel_module/common/lessonState'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import type { Lesson } from '../../../../components/lesson-player/useLesson'
import type { LessonVideo } from '../../../../components/lesson-player/useLessonVideo'

/** How near (s) the video has to be for a moment's exercises to come up. */
const NEAR = 5

/** The moments of a recording that have exercises. These come up as the video passes. */
export function useExamDots({ lesson, status }: Lesson, { video }: LessonVideo) {
  const { classesId, scheduleId } = lesson.value
  const question = { classesId, scheduleId }
  const pointList = usePageContent(() => getAction(globel.getScheduleDots, question, { isSilent: true }), {
    empty: [],
  })
  // A lesson that was live has them as soon as it is a recording.
  watch(status, (_, before) => before !== undefined && pointList.refresh())
  // The platform knows them before: nothing comes up over the teacher who is speaking.
  const dots = computed(() => (status.value === RECORDED && pointList.data.value) || [])

  const near = computed(() => dots.value.find(({ dotTime }) => Math.abs(dotTime - video.state.place) <= NEAR))
  const exams = new Map<string, DotExam[]>()
  const loadExams = (id: string) =>
    getAction(withId(globel.getDotExams, id), {}, { isSilent: true }).catch(() => null)

  /** What has come up stays, however far the video goes on, until it is closed or the next comes. */
  const examPoint = shallowRef<ExamDot & { examList: DotExam[] }>()
  const begin = useLatest()

  async function show(dot: ExamDot) {
    const isLatest = begin()
    const examList = exams.get(dot.id) ?? (await loadExams(dot.id))
    if (!examList || !isLatest()) return
    exams.set(dot.id, examList)
    examPoint.value = { ...dot, examList }
  }
  // Once for each pass. The moments themselves are asked for again with every return to the lesson.
  watch(
    () => near.value?.id,
    () => near.value && show(near.value),
  )

  return {
    dots,
    refresh: pointList.refresh,
    examPoint,
    closeExam() {
      begin()
      examPoint.value = undefined
    },
    videoSeek(dot: ExamDot) {
      // An exercise further away comes up as the video gets there.
      if (near.value?.id === dot.id) void show(dot)
      video.seek(dot.dotTime)
      video.play()
    },
  }
}
