/** Closes the keyboard. */
export const leaveInput = () => (document.activeElement as HTMLElement | null)?.blur()
