/** "2.04" and "343.2": one place less from a hundred on. */
export const sayRate = (rate: number): string => rate.toFixed(rate < 100 ? 2 : 1)
