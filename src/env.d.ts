declare module 'virtual:page-files' {
  const files: Record<string, () => Promise<{ default: import('vue').Component }>>
  export default files
}

/** The player without subtitles and protected streams, which the app has none of. */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
