/** The ducks in their karts, seen from behind. Their colours tell them apart, on the road and on the map. */
import { duckFromBehind } from '@/utils/canvas-ducks'
import { INK, paintOnce, paintOval, paintPath, type Stamp } from '@/utils/canvas-pictures'

const COLOURS: Record<string, [kart: string, shade: string, scarf: string]> = {
  player: ['#F8D36B', '#DDAE35', '#128270'],
  steady: ['#75E0F0', '#41B4C8', '#2563A8'],
  aggressive: ['#FF8A75', '#DB5F4A', '#A8322A'],
  opportunist: ['#A8E6A1', '#70BD6A', '#4D8A2E'],
}
const coloursOf = (name: string) => COLOURS[name] ?? COLOURS.steady!
export const colourOf = (name: string): string => coloursOf(name)[0]

/** 120 wide, standing on its place. */
function paintKart([body, shade, scarf]: [string, string, string]): Stamp {
  const [duck] = duckFromBehind(112, scarf, { wings: false })
  return paintOnce(
    148,
    150,
    (pen) => {
      pen.translate(74, 140)
      paintOval(pen, 0, 0, 66, 9, 'rgba(74, 43, 22, .2)')
      duck(pen, 0, -14)
      const side = (flip: number) => {
        pen.save()
        pen.scale(flip, 1)
        paintPath(pen, 'M36 -34Q36 -40 42 -40H54Q60 -40 60 -34V-6Q60 0 54 0H42Q36 0 36 -6Z', { fill: '#3B3A44', line: INK, width: 3.4 })
        paintPath(pen, 'M44 -30H53M44 -20H53M44 -10H53', { line: '#6B6975', width: 2.6 })
        pen.restore()
      }
      side(1)
      side(-1)
      paintPath(pen, 'M-40 -46Q-38 -54 -30 -54H30Q38 -54 40 -46L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { fill: body })
      paintPath(pen, 'M-43 -24H43L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { fill: shade })
      paintPath(pen, 'M-40 -46Q-38 -54 -30 -54H30Q38 -54 40 -46L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { line: INK, width: 3.6 })
      paintPath(pen, 'M0 -50C6 -50 11 -41 11 -35C11 -29 6 -25 0 -25C-6 -25 -11 -29 -11 -35C-11 -41 -6 -50 0 -50Z', {
        fill: '#FFFDF8',
        line: INK,
        width: 2.6,
      })
      for (const x of [-27, 27]) paintOval(pen, x, -36, 6, 4.4, '#DC3B2E')
      for (const x of [-20, 20]) paintPath(pen, `M${x - 6} -14H${x + 6}V-4H${x - 6}Z`, { fill: '#8A8794', line: INK, width: 2.6 })
    },
    [74, 140],
  )
}

const karts = new Map<string, Stamp>()
export function kartOf(name: string): Stamp {
  const kart = karts.get(name) ?? paintKart(coloursOf(name))
  karts.set(name, kart)
  return kart
}
