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

/** A moment's exercises appear within this many seconds of it. */
const NEAR = 5

/** The moments of a recording that have exercises, which appear as the video passes them. */
export function useExamDots({ lesson, status }: Lesson, { video }: LessonVideo) {
  const { classesId, scheduleId } = lesson.value
  const question = { classesId, scheduleId }
  const pointList = usePageContent(() => getAction(globel.getScheduleDots, question, { isSilent: true }), {
    empty: [],
  })
  // Reload when a live lesson becomes a recording.
  watch(status, (_, before) => before !== undefined && pointList.refresh())
  // The backend returns them earlier, but exercises must not cover a live lesson.
  const dots = computed(() => (status.value === RECORDED && pointList.data.value) || [])

  const near = computed(() => dots.value.find(({ dotTime }) => Math.abs(dotTime - video.state.place) <= NEAR))
  const exams = new Map<string, DotExam[]>()
  const loadExams = (id: string) =>
    getAction(withId(globel.getDotExams, id), {}, { isSilent: true }).catch(() => null)

  /** The visible exercises. They stay until the learner closes them or the next ones appear. */
  const examPoint = shallowRef<ExamDot & { examList: DotExam[] }>()
  const begin = useLatest()

  async function show(dot: ExamDot) {
    const isLatest = begin()
    const examList = exams.get(dot.id) ?? (await loadExams(dot.id))
    if (!examList || !isLatest()) return
    exams.set(dot.id, examList)
    examPoint.value = { ...dot, examList }
  }
  // Compare ids, because the list reloads whenever the learner comes back: exercises appear only once per pass.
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
      // Exercises further away appear when the video gets there.
      if (near.value?.id === dot.id) void show(dot)
      video.seek(dot.dotTime)
      video.play()
    },
  }
}
