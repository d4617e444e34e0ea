/** How much of a file (bytes, or characters of Base64) is enough to tell audio and video from text. */
export const START = 300

/**
 * A Wi-Fi login page may be sent in place of a file, with any content type. Audio and video, also encrypted, have control
 * characters near their start; HTML, playlists and JSON only have line breaks and tabs.
 */
// oxlint-disable-next-line no-control-regex
export const isMedia = (start: string): boolean => /[\0-\x08\x0e-\x1a\x1c-\x1f]/.test(start)
