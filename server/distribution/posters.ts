/** A distributor's posters: who invites, and the code that leads there. */
import { createHash } from 'node:crypto'
import { encode } from 'uqr'
import { POSTER_WORDS } from '@/subjects/members/invite/posters'
import { asksForEnglish } from '../answer-language'
import type { Call } from '../family'
import { drawable } from '../pictures/draw'
import { behindOthers, withFont } from '../pictures/font'
import { once } from '../pictures/once'
import { centred, drawPoster } from '../pictures/poster'
import { inEnglish } from '../translation'

export interface Inviting {
  nickname: string
  level: string
  code: string
  /** Where the code leads. */
  link: string
}

/** In points of the finished picture. */
const [LEFT, TOP, WIDTH] = [353, 885, 420]
function squares(link: string): Buffer {
  const { size, data } = encode(link, { ecc: 'M', border: 0 })
  const dots = data.flatMap((row, line) => row.flatMap((isDark, column) => (isDark ? `M${column} ${line}h1v1h-1z` : [])))
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${WIDTH}" viewBox="0 0 ${size} ${size}"><path d="${dots.join('')}" fill="#171717" shape-rendering="crispEdges"/></svg>`,
  )
}

function draw(template: number, { nickname, level, code }: Omit<Inviting, 'link'>, isEnglish: boolean): Promise<Buffer> {
  // Of a name in emoji alone nothing can be drawn.
  const name = drawable(nickname) || code
  return drawPoster(
    {
      template,
      isEnglish,
      head: (color) => [
        '<circle cx="96" cy="96" r="36" fill="#FFFFFF"/>',
        { words: [...name][0]!, x: 96, y: 108, size: 34, color: '#171717', weight: 600, align: 'middle' },
        { words: name, x: 152, y: 90, size: 36, color, weight: 600, width: 530 },
        { words: isEnglish ? inEnglish(level) : level, x: 152, y: 128, size: 28, color, width: 530 },
      ],
      inside: [
        centred(POSTER_WORDS.scanJoin[isEnglish ? 1 : 0], 912, 32),
        centred(POSTER_WORDS.myInviteCode[isEnglish ? 1 : 0], 956, 28),
        centred(code, 1022, 60, 600),
      ],
    },
    'jpeg',
  )
}

/** Whoever asks chooses by which address the app is reached, so the code alone is drawn anew for each. */
export async function posterOf(template: number, { link, ...inviting }: Inviting, isEnglish: boolean, ip: string): Promise<Buffer> {
  const sheet = await once(`poster ${JSON.stringify([template, inviting, isEnglish])}`, () => draw(template, inviting, isEnglish))
  const sharp = await withFont()
  const poster = sharp(sheet).composite([{ input: squares(link), left: LEFT, top: TOP }])
  return behindOthers(ip, () => poster.jpeg({ quality: 88 }).toBuffer())
}

/** Another name on it makes another address, or else the old picture would be shown. */
export function posterUrl({ headers, origin }: Pick<Call, 'headers' | 'origin'>, template: number, inviting: Inviting): string {
  const language = asksForEnglish(headers['accept-language']) ? 'en' : 'zh'
  const version = createHash('sha256').update(JSON.stringify(inviting)).digest('hex').slice(0, 8)
  return `${origin}/invite/${inviting.code}/${template}-${language}.jpg?v=${version}`
}
