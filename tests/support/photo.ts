/** 16-bit numbers, as a camera writes them. */
const pairs = (...numbers: number[]) => Buffer.from(numbers.flatMap((number) => [number >> 8, number & 255]))

/** A camera's Exif data: the photo was taken sideways, at this latitude. */
const NOTES = Buffer.concat([
  Buffer.from('Exif\0\0MM\0*'),
  pairs(0, 8),
  // Two entries: the rotation by 90°, and the offset of the location's entries.
  pairs(2, 0x0112, 3, 0, 1, 6, 0, 0x8825, 4, 0, 1, 0, 38, 0, 0),
  pairs(2, 1, 2, 0, 2, 0x4e00, 0, 2, 5, 0, 3, 0, 68, 0, 0),
  pairs(0, 31, 0, 1, 0, 14, 0, 1, 0, 9, 0, 1),
])

/** Adds this Exif data to a photo. */
export const takenOutside = (jpeg: Buffer): Buffer =>
  Buffer.concat([jpeg.subarray(0, 2), pairs(0xffe1, NOTES.length + 2), NOTES, jpeg.subarray(2)])
