/**
 * Pictures and links that a phone would have passed to WeChat or to the album, even if the user then cancelled.
 * End-to-end tests read and empty this list as `window.handedOut`.
 */
export interface HandedOut {
  scene: 'WXSceneSession' | 'WXSenceTimeline' | 'album'
  picture: string
  /** what a shared card opens */
  link?: string
}

declare global {
  interface Window {
    handedOut?: HandedOut[]
  }
}

export async function noteHandedOut(given: HandedOut): Promise<void> {
  const note = { ...given }
  ;(window.handedOut ??= []).push(note)
  // The picture's URL is revoked when the picture leaves the screen, so keep a copy.
  if (!given.picture.startsWith('blob:')) return
  const file = await fetch(given.picture)
  note.picture = URL.createObjectURL(await file.blob())
}
