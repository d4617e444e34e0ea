/**
 * What a browser can't do in the phone's place: pictures and links that would have gone to WeChat or into the album,
 * given up or not. A journey reads and empties the list by its global name.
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
