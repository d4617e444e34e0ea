export interface Point {
  x: number
  y: number
}
export interface Size {
  width: number
  height: number
}

/** Below and to the right of the touch, or on the other side if there is no room. The menu grows out of that corner. */
export function placeMenu({ x, y }: Point, menu: Size, screen: Size): Point & { origin: string } {
  const isLeft = x > screen.width - menu.width
  const isAbove = y > screen.height - menu.height
  return {
    x: isLeft ? x - menu.width : x,
    y: isAbove ? y - menu.height : y,
    origin: `${isLeft ? 'right' : 'left'} ${isAbove ? 'bottom' : 'top'}`,
  }
}
