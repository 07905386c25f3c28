/** Letter sizes from body measures: by the app for the member who measures, by the server for what it keeps. */

/** `gender`: 1 male, 2 female. */
export interface BodyMeasures {
  gender: number
  height_cm: number
  weight_kg: number
  bust_cm: number
  waist_cm: number
  hip_cm: number
}

export const SIZE_LADDER = ['XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL', '5XL']

type Girth = 'bust_cm' | 'waist_cm' | 'hip_cm'
/** Each threshold that a measure exceeds is one size more. */
export const BASE_SIZE_THRESHOLDS: Record<'male' | 'female', Record<Girth, number[]>> = {
  male: { bust_cm: [88, 94, 100, 108, 116, 124], waist_cm: [72, 78, 84, 92, 100, 108], hip_cm: [92, 98, 104, 111, 118, 126] },
  female: { bust_cm: [82, 88, 94, 100, 108, 116], waist_cm: [64, 70, 76, 82, 90, 98], hip_cm: [88, 94, 100, 107, 114, 122] },
}

/** In size steps. */
export const SHAPE_OFFSETS: Record<string, number> = {
  沙漏型: 0,
  梨型: 0.5,
  矩形型: 0,
  苹果型: 0.5,
  倒三角型: 0.5,
  瘦长型: -0.5,
  圆润型: 1,
}

export const tableOf = (gender: number) => (gender === 1 ? 'male' : 'female')

/** One decimal; 0 when a measure is missing. */
export function bmiOf({ height_cm, weight_kg }: Pick<BodyMeasures, 'height_cm' | 'weight_kg'>): number {
  return height_cm && weight_kg ? Math.round((weight_kg / (height_cm / 100) ** 2) * 10) / 10 : 0
}

export function classifyBodyShape(body: BodyMeasures): string {
  const { bust_cm: bust, waist_cm: waist, hip_cm: hip } = body
  const bmi = bmiOf(body)
  const ratio = (girth: number) => Math.round((girth / hip) * 100) / 100
  const [waistToHip, bustToHip] = [ratio(waist), ratio(bust)]
  const rules: [shape: string, fits: boolean][] = [
    ['沙漏型', waistToHip < 0.7 && bustToHip > 0.95 && bust - waist >= 18 && hip - waist >= 23],
    ['梨型', bustToHip < 0.82 && waistToHip > 0.82 && hip > bust + 5],
    ['矩形型', Math.abs(bust - hip) <= 3 && waistToHip > 0.82],
    ['倒三角型', bustToHip > 1.05 && bust - waist >= 15 && waistToHip < 0.8],
    ['瘦长型', waistToHip < 0.75 && bustToHip < 0.85 && bust < 85 && bmi < 20],
    ['圆润型', waistToHip > 0.85 && bmi > 28 && bust < 0.85 * hip],
    ['瘦长型', bmi < 20],
    ['圆润型', bmi > 28],
    ['梨型', hip - bust > 5],
    ['倒三角型', bust - hip > 5 && bust - waist >= 15],
    ['苹果型', bust - hip > 5],
  ]
  return rules.find(([, fits]) => fits)?.[0] ?? '矩形型'
}

/** The largest size that one of the measures asks for. */
export function baseSizeOf(body: BodyMeasures, girths: Girth[] = ['bust_cm', 'waist_cm', 'hip_cm']): string {
  const table = BASE_SIZE_THRESHOLDS[tableOf(body.gender)]
  const steps = girths.map((girth) => table[girth].filter((threshold) => body[girth] > threshold).length)
  return SIZE_LADDER[Math.max(...steps)]!
}

/** Half a step goes up. A size that is not on the ladder stays. */
export function shiftSize(size: string, steps: number): string {
  const index = SIZE_LADDER.indexOf(size)
  return index < 0 ? size : SIZE_LADDER[Math.min(SIZE_LADDER.length - 1, Math.max(0, index + Math.round(steps)))]!
}

/** `brandOffset`: how many steps the brand's clothes differ from the usual. */
export function computeFitSize(body: BodyMeasures, brandOffset = 0) {
  const base = baseSizeOf(body)
  const shape = classifyBodyShape(body)
  const shapeOffset = SHAPE_OFFSETS[shape] ?? 0
  return { base, shape, shapeOffset, brandOffset, size: shiftSize(base, brandOffset + shapeOffset) }
}
