/** 0.0625 as 0.06, 12.34 as 12.3. */
export const shortFigure = (value: number): number => Number(value.toFixed(value < 10 ? 2 : 1))
