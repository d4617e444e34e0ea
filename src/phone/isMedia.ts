/** How much of a file (bytes, or characters of Base64) is enough to tell audio and video from text. */
export const START = 300
/**
 * A Wi-Fi login page may be sent in place of a file, with any content type. Audio and video have zero bytes near their
 * start; HTML, playlists and JSON have none.
 */
export const isMedia = (start: string): boolean => start.includes('\0')
