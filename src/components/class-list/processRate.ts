/** How much of a class has begun, in steps of 10 %. */
export const processRate = (started: number, total: number): number =>
  total ? Math.min(100, Math.round((started / total) * 10) * 10) : 0
