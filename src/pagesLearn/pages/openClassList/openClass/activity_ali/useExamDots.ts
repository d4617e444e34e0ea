import { computed, ref, shallowRef, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { DotExam, ExamDot } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import type { Lesson } from '../../../../components/lesson-player/useLesson'
import type { LessonVideo } from '../../../../components/lesson-player/useLessonVideo'

/** How near (s) the video has to be for a moment's exercises to come up. */
const NEAR = 5

/** The moments of a recording that have exercises. These come up as the video passes, unless the learner closes them. */
export function useExamDots({ lesson, status }: Lesson, { video }: LessonVideo) {
  const { classesId, scheduleId } = lesson.value
  const question = { classesId, scheduleId }
  const pointList = usePageContent(() => getAction(globel.getScheduleDots, question, { isSilent: true }), {
    empty: [],
  })
  // A lesson that was live has them as soon as it is a recording.
  watch(status, (_, before) => before !== undefined && pointList.refresh())
  const dots = computed(() => pointList.data.value ?? [])
  const exams = shallowRef(new Map<string, DotExam[]>())

  const near = computed(() => dots.value.find(({ dotTime }) => Math.abs(dotTime - video.state.place) <= NEAR))
  const isClose = ref(false)

  async function loadExams(id: string) {
    const list = await getAction(withId(globel.getDotExams, id), {}, { isSilent: true }).catch(() => null)
    if (list) exams.value = new Map(exams.value).set(id, list)
  }
  // Once for each pass: a failure is forgotten when the moment has gone by. The moments themselves are asked for again
  // with every return to the lesson.
  watch(
    () => near.value?.id,
    (id) => {
      isClose.value = false
      if (id && !exams.value.has(id)) void loadExams(id)
    },
  )

  return {
    dots,
    refresh: pointList.refresh,
    /** What comes up just now. */
    examPoint: computed(() => {
      const examList = near.value && exams.value.get(near.value.id)
      return examList && !isClose.value ? { ...near.value!, examList } : undefined
    }),
    closeExam: () => (isClose.value = true),
    videoSeek(dot: ExamDot) {
      isClose.value = false
      video.seek(dot.dotTime)
      video.play()
    },
  }
}
