import { formatCount } from '@/utils/gold-eggs'

/** Whole numbers as the rest of the app writes them, 1,360; all else as it is. */
export const sayFigure = (value: number | string): string => (Number.isInteger(value) ? formatCount(value) : String(value))
