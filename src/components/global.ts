import type { App } from 'vue'
import CuCustom from './cu-custom/cu-custom.vue'
import EmptyList from './empty-list/empty-list.vue'
import LoadingStatus from './loading-status/loading-status.vue'

/** Global components. They load with the first screen, so import all others where you use them. */
const shared = { CuCustom, EmptyList, LoadingStatus }

declare module 'vue' {
  interface GlobalComponents {
    CuCustom: typeof CuCustom
    EmptyList: typeof EmptyList
    LoadingStatus: typeof LoadingStatus
  }
}

export function installShared(app: App): void {
  for (const [name, component] of Object.entries(shared)) app.component(name, component)
}
