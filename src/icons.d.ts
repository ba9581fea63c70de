import type { FunctionalComponent, SVGAttributes } from 'vue'

declare module 'vue' {
  /** The written list of components has only the icons of pages that were opened or built. */
  interface GlobalComponents {
    [icon: `i-ri-${string}`]: FunctionalComponent<SVGAttributes>
  }
}
