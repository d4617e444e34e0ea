import { ref } from 'vue'

/** The usual banner ratio. Banners of this shape don't move the page when they load. */
const BANNER = 750 / 300

/** One ratio for all pictures of a strip: that of the picture that loaded last. */
export function usePictureShape(first = BANNER) {
  const ratio = ref(first)

  function fitTo({ width, height }: { width: number; height: number }): void {
    if (width > 0 && height > 0) ratio.value = width / height
  }

  return { ratio, fitTo }
}
