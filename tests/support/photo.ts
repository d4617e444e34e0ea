/** Two bytes a number, as a camera writes them. */
const pairs = (...numbers: number[]) => Buffer.from(numbers.flatMap((number) => [number >> 8, number & 255]))

/** What a camera notes in a photo: that it was held sideways, and the degrees north where it stood. */
const NOTES = Buffer.concat([
  Buffer.from('Exif\0\0MM\0*'),
  pairs(0, 8),
  // Two entries: turned by a quarter, and where those of the place begin.
  pairs(2, 0x0112, 3, 0, 1, 6, 0, 0x8825, 4, 0, 1, 0, 38, 0, 0),
  pairs(2, 1, 2, 0, 2, 0x4e00, 0, 2, 5, 0, 3, 0, 68, 0, 0),
  pairs(0, 31, 0, 1, 0, 14, 0, 1, 0, 9, 0, 1),
])

/** The picture as if a camera had taken it there. */
export const takenOutside = (jpeg: Buffer): Buffer =>
  Buffer.concat([jpeg.subarray(0, 2), pairs(0xffe1, NOTES.length + 2), NOTES, jpeg.subarray(2)])
