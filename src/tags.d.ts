import type { FunctionalComponent, SVGAttributes } from 'vue'
import type * as Vant from 'vant'

/** Whatever Vant exports as a component, by its tag: `Button` is `<van-button>`. */
type VantControls = {
  [
    Name in keyof typeof Vant as (typeof Vant)[Name] extends new () => unknown ? `Van${Name}` : never
  ]: (typeof Vant)[Name]
}

/**
 * What templates have without an import, since the build adds it where it is used. Everything else is imported: a tag
 * that is neither is an error.
 */
declare module 'vue' {
  interface GlobalComponents extends VantControls {
    [icon: `IRi${string}`]: FunctionalComponent<SVGAttributes>
  }
}
