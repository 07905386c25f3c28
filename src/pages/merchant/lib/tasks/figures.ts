/** 1286 → "1,286"; nothing is "0". */
export const plainFigure = (value?: number | string | null): string => {
  const [whole, part] = String(Number(value) || 0).split('.')
  return whole!.replace(/\B(?=(\d{3})+$)/g, ',') + (part ? `.${part}` : '')
}

/** From ten thousand on as "1.0万". */
export const largeFigure = (value?: number | string | null): string =>
  Number(value) >= 10_000 ? `${(Number(value) / 10_000).toFixed(1)}万` : plainFigure(value)
