import { defineAsyncComponent, h, shallowRef, type Component } from 'vue'
import LoadFailed from '@/components/load-failed/load-failed.vue'
import { recoverFile } from '@/phone/appFiles'

/** A component whose code isn't part of the first screen. If the code fails to load, the learner can retry. */
export function laterPart(
  load: () => Promise<Component | { default: Component }>,
  waiting: Component,
  { delay }: { delay?: number } = {},
): Component {
  const problem = shallowRef<{ text: string; onRetry: () => void }>()
  return defineAsyncComponent({
    loader: load,
    delay,
    loadingComponent: () => (problem.value ? h(LoadFailed, problem.value) : h(waiting)),
    async onError(_reason, askAgain, _fail, attempts) {
      const text = await recoverFile(attempts)
      const onRetry = () => {
        problem.value = undefined
        askAgain()
      }
      problem.value = { text, onRetry }
    },
  })
}
