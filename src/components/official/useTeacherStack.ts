import { computed, ref } from 'vue'

/** A photo's place in the stack. */
export interface StackPlace {
  /** how many places beside the front one */
  mLeft: number
  /** the higher, the nearer to the front and the larger */
  zIndex: number
}

/** Photos one behind the other, the middle one in front. They turn in a circle. */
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

  /** To the right, the photo at the left of the front one comes to the front. */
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
