/** 2021-03-01 -> 2021.03.01 */
export const dotted = (date = '') => date.replaceAll('-', '.')
