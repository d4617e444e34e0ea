/** Takes the keyboard away. */
export const leaveInput = () => (document.activeElement as HTMLElement | null)?.blur()
