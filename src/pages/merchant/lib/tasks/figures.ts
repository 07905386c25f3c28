/** 1286 → "1,286"; nothing is "0". */
export const plainFigure = (value?: number | string | null): string => {
  const [whole, part] = String(Number(value) || 0).split('.')
  return whole!.replace(/\B(?=(\d{3})+$)/g, ',') + (part ? `.${part}` : '')
}
