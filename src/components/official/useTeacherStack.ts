import { computed, ref } from 'vue'

export interface StackPlace {
  /** offset from the front photo */
  mLeft: number
  /** higher numbers are nearer to the front and larger */
  zIndex: number
}

/** A stack of photos with the middle one in front. They turn in a circle. */
export function useTeacherStack() {
  const places = ref<StackPlace[]>([])
  const cardCur = ref(2)

  function layOut(count: number) {
    const middle = Math.floor(count / 2)
    places.value = Array.from({ length: count }, (_, at) => ({
      mLeft: at - middle,
      zIndex: middle + 1 - Math.abs(at - middle),
    }))
    cardCur.value = middle
  }

  /** A turn to the right brings the photo on the left to the front. */
  function turn(direction: 'left' | 'right') {
    const count = places.value.length
    if (!count) return
    const step = direction === 'right' ? -1 : 1
    places.value = places.value.map((_, at, all) => all[(at - step + count) % count])
    cardCur.value = (cardCur.value + step + count) % count
  }

  const front = computed(() => Math.max(0, ...places.value.map(({ zIndex }) => zIndex)))

  return { places, cardCur, front, layOut, turn }
}
