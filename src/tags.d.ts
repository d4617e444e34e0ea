import type { FunctionalComponent, SVGAttributes } from 'vue'
import type * as Vant from 'vant'

/** Vant's components by tag: `Button` is `<van-button>`. */
type VantControls = {
  [
    Name in keyof typeof Vant as (typeof Vant)[Name] extends new () => unknown ? `Van${Name}` : never
  ]: (typeof Vant)[Name]
}

/**
 * Tags that need no import, because the build adds it. The type check reports all other tags without an import.
 */
declare module 'vue' {
  interface GlobalComponents extends VantControls {
    [icon: `IRi${string}`]: FunctionalComponent<SVGAttributes>
  }
}
