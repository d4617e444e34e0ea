/** How a picture lies under the square crop area, and how fingers move it. */

interface Size {
  width: number
  height: number
}

/** Offset of the picture's centre from the square's (px), and the zoom: 1 just covers the square. */
export interface Placement {
  x: number
  y: number
  zoom: number
}

/** The midpoint of the fingers, relative to the square's centre, and the distance between them. */
export interface Grip {
  x: number
  y: number
  spread: number
}

export const SQUARE = 295
const MOST_ZOOM = 2.5
const ZOOM_PER_PIXEL = 0.008

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

export function shownSize({ width, height }: Size, zoom: number): Size {
  const scale = (SQUARE / Math.min(width, height)) * zoom
  return { width: width * scale, height: height * scale }
}

/** The picture follows the fingers, as far as it still covers the square. */
export function moved(picture: Size, { x, y, zoom }: Placement, from: Grip, to: Grip): Placement {
  const nextZoom = clamp(zoom + (to.spread - from.spread) * ZOOM_PER_PIXEL, 1, MOST_ZOOM)
  const growth = nextZoom / zoom
  const { width, height } = shownSize(picture, nextZoom)
  const reach = { x: (width - SQUARE) / 2, y: (height - SQUARE) / 2 }
  return {
    x: clamp(to.x + (x - from.x) * growth, -reach.x, reach.x),
    y: clamp(to.y + (y - from.y) * growth, -reach.y, reach.y),
    zoom: nextZoom,
  }
}

export function gripOf(fingers: { x: number; y: number }[]): Grip {
  const [one, other = one] = fingers
  return {
    x: (one.x + other.x) / 2,
    y: (one.y + other.y) / 2,
    spread: Math.hypot(one.x - other.x, one.y - other.y),
  }
}
