/** How dates are written on the learning tab: 2021.03.01. */
export const dotted = (date = '') => date.replaceAll('-', '.')
