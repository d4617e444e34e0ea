/** Enough of a file (bytes, or letters of base64) to tell sound and film from a text. */
export const START = 300
/**
 * A hotel's network sends its login page in place of a file, under any label. Sound and film begin with zeros among
 * their bytes, and no page, playlist or message has any.
 */
export const isMedia = (start: string): boolean => start.includes('\0')
