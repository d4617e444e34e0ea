declare module 'virtual:page-files' {
  export interface PageFile {
    title: string
    marks: readonly import('./kernel_module/common/pages').PageMark[]
    /** absent if the page has no file yet */
    load?: () => Promise<{ default: import('vue').Component }>
  }
  export const pageFiles: Record<string, PageFile>
}

declare module 'virtual:home-tabs' {
  type Component = import('vue').Component
  export const FirstTab: Component
  export const laterTabs: Partial<Record<string, () => Promise<{ default: Component }>>>
}
