/** A drawing context that writes down what is drawn, for a canvas that lies elsewhere. */
import { widthOf } from '../word-width'
import { CALLS, STEP, TRAITS, TURNS, WORDS, type Gradient } from './words'

/** Something that can be drawn on a canvas. */
export interface Drawable {
  id: number
}

const USUAL = {
  fillStyle: '#000000',
  strokeStyle: '#000000',
  lineWidth: 1,
  lineCap: 'butt',
  lineJoin: 'miter',
  miterLimit: 10,
  lineDashOffset: 0,
  font: '10px sans-serif',
  textAlign: 'start',
  textBaseline: 'alphabetic',
  globalAlpha: 1,
  globalCompositeOperation: 'source-over',
  shadowBlur: 0,
  shadowColor: 'rgba(0, 0, 0, 0)',
  shadowOffsetX: 0,
  shadowOffsetY: 0,
}

function gradient(...of: number[]) {
  const stops: Gradient['stops'] = []
  return { of, stops, addColorStop: (at: number, colour: string) => void stops.push(at, colour) }
}

export class Pen {
  notes: unknown[] = []
  /** The pictures and sheets among them. */
  readonly used = new Set<Drawable>()
  private traits = Object.create(USUAL) as typeof USUAL

  constructor(private readonly changed = () => {}) {}

  /** As a canvas does that gets another size. */
  reset(): void {
    this.notes = []
    this.used.clear()
    this.traits = Object.create(USUAL) as typeof USUAL
  }

  /** How it draws now, for a canvas that knows nothing of it yet. */
  look(): unknown[] {
    return TRAITS.flatMap((trait, word) => [word * STEP + 1, this.traits[trait]])
  }

  private write(word: number, values: unknown[], digits = 1e3): void {
    while (values.length && values.at(-1) === undefined) values.pop()
    for (let i = 0; i < values.length; i++) {
      const value = values[i]
      if (typeof value !== 'number') continue
      // A canvas ignores what is no number.
      if (!Number.isFinite(value)) return
      values[i] = Math.round(value * digits) / digits
    }
    this.notes.push(word * STEP + values.length, ...values)
    this.changed()
  }

  /** Nothing but a guess comes in time; it is near enough for what must fit. */
  measureText(text: string) {
    const [, size = 10] = /([\d.]+)px/.exec(this.traits.font) ?? []
    return { width: widthOf(String(text)) * Number(size) }
  }
  createLinearGradient = gradient
  createRadialGradient = gradient

  static {
    TRAITS.forEach((trait, word) =>
      Object.defineProperty(Pen.prototype, trait, {
        get(this: Pen) {
          return this.traits[trait]
        },
        set(this: Pen, value: never) {
          if (this.traits[trait] === value) return
          this.traits[trait] = value
          this.write(word, [value])
        },
      }),
    )
    CALLS.forEach((call) => {
      const word = WORDS.indexOf(call)
      const digits = (TURNS as readonly string[]).includes(call) ? 1e7 : undefined
      Object.assign(Pen.prototype, {
        [call](this: Pen, ...values: unknown[]) {
          if (call === 'save') this.traits = Object.create(this.traits) as typeof USUAL
          if (call === 'restore') {
            const last = Object.getPrototypeOf(this.traits) as typeof USUAL
            if (last === USUAL) return
            this.traits = last
          }
          if (call === 'drawImage') {
            const source = values[0] as Drawable
            this.used.add(source)
            values[0] = source.id
          }
          this.write(word, values, digits)
        },
      })
    })
  }
}
