/**
 * For journeys, which read and empty the list by its global name: pictures and links that a phone would have handed to
 * WeChat or to the album, whether the user then went on or turned back.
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
  // Whoever drew the picture throws its file away when it leaves the screen.
  if (!given.picture.startsWith('blob:')) return
  const file = await fetch(given.picture)
  note.picture = URL.createObjectURL(await file.blob())
}
