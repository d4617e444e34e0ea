import { ref } from 'vue'

/** The usual shape of a banner: one that keeps to it does not move the page when its pictures arrive. */
const BANNER = 750 / 300

/** The shape of a strip whose pictures belong together: that of the picture that arrived last. */
export function usePictureShape(first = BANNER) {
  const ratio = ref(first)

  function fitTo({ width, height }: { width: number; height: number }): void {
    if (width > 0 && height > 0) ratio.value = width / height
  }

  return { ratio, fitTo }
}
