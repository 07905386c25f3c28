/** The duck that members dress: itself, and six pieces for each part of its wardrobe, all drawn to lie on each other. */
import { piecesOf, type WardrobeSlot } from '../../src/game-kit/wardrobe'
import { drawing, type Picture } from './paint'

/**
 * The width is part of this string, so an element that uses it must not name a `stroke-width` too:
 * an attribute given twice makes the SVG invalid. Finer lines take `THIN` instead.
 */
const LINE = 'stroke="#4A2B16" stroke-width="4.8" stroke-linecap="round" stroke-linejoin="round"'
/**
 * The duck and all layers share this size and the default view of 248 units, which is what makes
 * them fit when laid on each other. Changing either for one layer alone would shift it against the
 * rest.
 */
const SIZE = 480
/**
 * Cards show a cut-out, so their scale depends on the view: a top's 200 units give one pixel each,
 * an accessory's 50 give four.
 */
const CARD_SIZE = 200
/** `view` names the part of the drawing that is seen: its corner and its side. */
const picture =
  (content: string, size = SIZE, [x, y, side]: readonly number[] = [-4, -8, 248]) =>
  (): Picture => ({
    ground: drawing(size, size, ''),
    items: [
      { art: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${side} ${side}">${content}</svg>`, x: size / 2, y: size, size },
    ],
  })
/**
 * Draws a thing at both shoulders, 62 units to either side of x = 120. Transforms work from right
 * to left, so the second copy is mirrored first, then turned and moved. Wings and sleeves both
 * pass through here, so they keep the same angle.
 */
const both = (draw: (side: string) => string) => draw('translate(58 142) rotate(38)') + draw('translate(182 142) rotate(-38) scale(-1 1)')

/**
 * Drawn around the ankle, which `duck` puts at y = 213. Both feet use the shape unmirrored and so
 * point the same way.
 */
const FOOT = 'M-7 -10C-9 -1 -21 2 -21 9C-21 14 -14 14 -10 12C-6 16 4 16 8 12C13 15 20 13 19 8C18 2 8 -1 7 -10Z'
/**
 * Head and trunk are one outline, narrowest at the neck near y = 119. Clothes are drawn to these
 * numbers, so a change here asks for a look at the coat, the scarf and the trousers.
 */
const BODY =
  'M120 26C158 26 185 50 185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C79 210 51 194 51 164C51 147 58 131 70 119C61 111 55 99 55 84C55 50 82 26 120 26Z'
/**
 * From 185, 84 down to 120, 210 it repeats the curves of `BODY` number for number, then returns
 * inside. If the body's right side changes, this must change with it, or the shade leaves the
 * outline.
 */
const SHADE =
  'M185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C94 210 73 204 61 192C82 199 104 200 126 198C156 195 171 182 171 162C171 147 164 134 152 124C166 114 174 100 174 82C174 64 167 50 156 38C174 47 185 63 185 84Z'
/**
 * The path stays open at the shoulder, so its stroke draws no line between wing and body. `duck`
 * adds a closing curve for the fill alone.
 */
const WING = 'M-11 2C-20 12 -24 24 -22 34C-25 38 -22 43 -18 43C-18 49 -12 51 -8 48C2 44 11 30 12 6'

/**
 * Painted from back to front: the feet come before the body, which hides their tops (they begin at
 * 203, the body ends at 210), and the wings come after it. The body's outline follows the shade
 * for the same reason as in duck-face.ts.
 */
const duck = `
  <ellipse cx="120" cy="226" rx="64" ry="6" fill="#4A2B16" opacity=".1"/>
  ${[97, 145].map((x) => `<path transform="translate(${x} 213)" d="${FOOT}" fill="#FF9D33" ${LINE}/>`).join('')}
  <path d="M111 30C103 20 107 8 120 5C132 3 140 11 136 18C133 23 126 21 126 16C121 19 122 25 127 30Z" fill="#FFFDF8" ${LINE}/>
  <path d="${BODY}" fill="#FFFDF8"/><path d="${SHADE}" fill="#F1E1CA"/><path d="${BODY}" fill="none" ${LINE}/>
  ${both((side) => `<g transform="${side}"><path d="${WING}C8 -4 -4 -6 -11 2Z" fill="#FFFDF8"/><path d="${WING}" fill="none" ${LINE}/></g>`)}
  <ellipse cx="75" cy="101" rx="9" ry="6" fill="#FFB8A0"/><ellipse cx="165" cy="101" rx="9" ry="6" fill="#FFB8A0"/>
  ${[88, 152].map((x) => `<ellipse cx="${x}" cy="82" rx="7.2" ry="8.8" fill="#4A2B16"/><circle cx="${x + 2.5}" cy="78.6" r="2.7" fill="#fff"/>`).join('')}
  <g transform="translate(120 98)">
    <path d="M-17 7C-12 21 12 21 17 7Z" fill="#E97C18" ${LINE}/>
    <path d="M-29 -1C-24 -8 -13 -11 0 -11C13 -11 24 -8 29 -1C31 4 25 7 19 8C8 11 -8 11 -19 8C-25 7 -31 4 -29 -1Z" fill="#FF9D33" ${LINE}/>
  </g>`

const GOLD = '#F5C04A'
const WHITE = '#FFFDF8'
/**
 * A coloured stroke without the dark outline. `d` may hold several separate strokes, each with its
 * own `M`, as the seams and stripes below do.
 */
const line = (d: string, color: string, width = 4) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`
/**
 * One radius serves the whole group; dots of another size need a second call.
 */
const dots = (color: string, places: number[][], r = 4) =>
  places.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${color}"/>`).join('')
/**
 * Puts upright strokes at equal steps, beginning at `from`. `to` is reached only if the step
 * divides the distance: 58 to 186 by 8 gives 17 strokes with the last at 186, but 74 to 166 by 13
 * gives 8 with the last at 165. They may run past the cloth, since its clip path cuts them.
 */
const upright = (color: string, from: number, to: number, step: number, [top, foot]: [number, number], width = 3) =>
  line(Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => `M${from + i * step} ${top}V${foot}`).join(''), color, width)
/** A cut piece of cloth with what is woven into it. */
const cloth = (name: string, d: string, fill: string, woven = '') =>
  `<clipPath id="${name}"><path d="${d}"/></clipPath><path d="${d}" fill="${fill}"/><g clip-path="url(#${name})">${woven}</g><path d="${d}" fill="none" ${LINE}/>`

/**
 * The hem hangs to about y = 188 in the middle, while the trousers' waist dips to about 178 there.
 * That overlap keeps the body from showing between them.
 */
const COAT =
  'M68 117C86 129 154 129 172 117C184 131 190 148 189 166C188 172 187 176 185 180C164 191 76 191 55 180C52 176 51 171 51 166C51 148 56 131 68 117Z'
/**
 * Lies in the same turned frame as `WING`, but ends near y = 31 where the wing goes on to about
 * 50, so the wing's tip stays bare.
 */
const SLEEVE = 'M-12 0C-20 8 -25 17 -25 25C-14 31 6 28 14 20C15 8 9 -6 -2 -7Z'
/**
 * `front` is cut to the coat's shape, so stripes may be drawn too long. `cuff` is a colour; left
 * empty, the `&&` yields an empty string and no cuff is drawn. The sleeves come after the coat and
 * cover its sides.
 */
const top = (fill: string, front = '', cuff = '') =>
  cloth('coat', COAT, fill, front) +
  both(
    (side) =>
      `<g transform="${side}"><path d="${SLEEVE}" fill="${fill}" ${LINE}/>${cuff && line('M-21 21C-10 25 2 23 11 17', cuff, 5)}</g>`,
  )

/**
 * Both legs are one shape, parted by the notch that rises to 120, 199.
 */
const TROUSERS = 'M52 168C76 182 164 182 188 168C188 189 173 203 152 208L127 211L120 199L113 211L88 208C67 203 52 189 52 168Z'
/**
 * The seam continues the notch upwards from 199 to 182. It is added after the cloth, so what is
 * woven in can't cover it.
 */
const bottom = (fill: string, woven = '') => cloth('trousers', TROUSERS, fill, woven) + `<path d="M120 182V199" fill="none" ${LINE}/>`

/**
 * Uses the same two places as the feet in `duck`; if the feet move, these numbers must move with
 * them.
 */
const shoes = (shoe: string) => [97, 145].map((x) => `<g transform="translate(${x} 213)">${shoe}</g>`).join('')
/**
 * A little wider than `FOOT`, from -25 to about 23 against -21 to about 19, so that no orange
 * shows at the sides.
 */
const SHOE = 'M-12 -6C-15 1 -25 3 -25 10C-25 14 -22 16 -18 16H18C22 16 24 13 23 9C22 3 14 1 12 -6Z'
/**
 * `more` is laid on last and isn't clipped, so details have to stay within the shoe by their own
 * coordinates.
 */
const shoe = (fill: string, sole: string, more = '') => `<path d="${SHOE}" fill="${fill}" ${LINE}/>${line('M-23 11H22', sole)}${more}`

/**
 * Stroked twice by `bag`, dark at 11 and then coloured at 4, which leaves a dark rim of 3.5 on
 * each side.
 */
const STRAP = 'M78 124C108 136 148 158 170 182'
const BAG =
  'M150 175H190C194 175 196 178 196 181L193 203C192 207 189 209 186 209H155C151 209 149 207 148 203L145 181C145 178 147 175 150 175Z'
/**
 * The strap is drawn first because it ends at y = 182, below the bag's upper edge at 175, and the
 * bag hides that end. The clasp sits at 170.5, 193, exactly the lowest point of the flap's curve,
 * so the two have to be moved together.
 */
const bag = (fill: string, strap: string, woven = '', clasp = GOLD) =>
  `${line(STRAP, '#4A2B16', 11)}${line(STRAP, strap)}${cloth('bag', BAG, fill, woven)}
  <path d="M146 184C158 196 183 196 195 184" fill="none" ${LINE}/><circle cx="170.5" cy="193" r="4" fill="${clasp}"/>`

/**
 * Two cloths in one drawing need two clip names; with one name for both, the hanging end would be
 * cut to the wrong shape. Both get the same `woven`, so its coordinates must serve each: of the
 * red scarf's dots, 84, 131 falls on the round part and 158, 152 on the end. The fringe goes under
 * the end, and the knot goes last to cover the join.
 */
const scarf = (fill: string, end: string, woven = '', fringe = '') =>
  `${cloth('round', 'M68 113C86 127 154 127 172 113C179 119 180 127 175 132C152 145 88 145 65 132C60 127 61 119 68 113Z', fill, woven)}
  ${fringe && line('M148 167V174M154 168V176M160 167V174M166 163V170', fringe)}
  ${cloth('end', 'M147 136C151 147 151 156 146 166C154 168 162 166 168 161C170 150 167 140 161 132Z', end, woven)}
  <path d="M143 127C147 122 161 120 167 125C170 133 166 141 158 142C148 142 141 135 143 127Z" fill="${fill}" ${LINE}/>`

/**
 * `draw` gets the middle of each eye, 88 and 152, as in `duck`. The bridge runs from 104 to 136,
 * so a lens should reach about 16 from its middle to meet it; the side pieces start at the same
 * distance outside.
 */
const lenses = (draw: (x: number) => string, color: string, width = 4.5) =>
  `${[88, 152].map(draw).join('')}${line('M104 79C111 74 129 74 136 79M72 78L57 74M168 78L183 74', color, width)}`
/**
 * Ten corners, 36 degrees apart, lie in turn at `r` and at 0.52 of it. The first points straight
 * up: for 120, 0 and 14 the path begins at 120.0 -14.0, and the next corner is 124.3 -5.9. It
 * returns only path data, so the caller picks fill and stroke.
 */
const star = (x: number, y: number, r: number) =>
  `M${Array.from({ length: 10 }, (_, i) => {
    const [turn, far] = [(i * Math.PI) / 5, i % 2 ? r * 0.52 : r]
    return `${(x + far * Math.sin(turn)).toFixed(1)} ${(y - far * Math.cos(turn)).toFixed(1)}`
  }).join('L')}Z`
/**
 * Content is drawn around 0 0 and moved to the chest. The accessory view, 50 units from 61, 127,
 * has its middle at the same 86, 152, so moving the pin means moving the view as well.
 */
const pin = (content: string) => `<g transform="translate(86 152)">${content}</g>`
/**
 * For small parts, where the usual 4.8 would swallow the shape. Use it in place of `LINE`, not
 * beside it, as both set the stroke.
 */
const THIN = 'stroke="#4A2B16" stroke-width="3" stroke-linejoin="round"'

/** In the order of the wardrobe, and where each slot's pieces lie in the drawing, for their cards. */
const WARDROBE: Record<WardrobeSlot, { view: number[]; pieces: string[] }> = {
  top: {
    view: [20, 54, 200],
    pieces: [
      top(
        '#BDE3EE',
        `<path d="M120 141C127 141 132 150 132 157C132 164 127 168 120 168C113 168 108 164 108 157C108 150 113 141 120 141Z" fill="${WHITE}"/>`,
        WHITE,
      ),
      top(
        '#4A5878',
        `<path d="M98 112L120 162L142 112Z" fill="${WHITE}"/><path d="M115 126H125L128 154L120 164L112 154Z" fill="#C7372F"/>${line('M98 116L120 164L142 116M120 164V192', '#2F3A54', 5)}${dots(GOLD, [[126, 176]], 3.5)}`,
      ),
      top(
        '#F3B562',
        `<path d="M94 160H146L152 184H88Z" fill="#E59C3C"/>${line('M108 126V146M132 126V146', WHITE)}${line('M94 160H146', '#C87D10', 3)}`,
        '#E59C3C',
      ),
      top(
        '#2E9E83',
        `${line('M70 110V192M170 110V192', WHITE, 9)}<path d="M110 142H131L120 172" fill="none" stroke="${WHITE}" stroke-width="7" stroke-linejoin="round"/>`,
        WHITE,
      ),
      top(
        '#C7372F',
        `${line('M120 120V192', '#9E241D', 3)}${[138, 154, 170]
          .map(
            (y) =>
              line(`M108 ${y}H132`, GOLD, 4) +
              dots(GOLD, [
                [108, y],
                [132, y],
              ]),
          )
          .join('')}${line('M60 180C80 188 160 188 180 180', GOLD, 5)}`,
        GOLD,
      ),
      top(
        '#D9A877',
        [88, 120, 152]
          .map((x) =>
            line(
              `M${x - 5} 116C${x + 9} 126 ${x + 9} 134 ${x - 5} 144S${x - 19} 162 ${x - 5} 172S${x + 9} 184 ${x - 5} 194M${x + 5} 116C${x - 9} 126 ${x - 9} 134 ${x + 5} 144S${x + 19} 162 ${x + 5} 172S${x - 9} 184 ${x + 5} 194`,
              '#B98556',
              3,
            ),
          )
          .join(''),
        '#B98556',
      ),
    ],
  },
  bottom: {
    view: [44, 114, 152],
    pieces: [
      bottom('#5B7A9D', line('M66 178L80 194M174 178L160 194', '#86A2C0', 3)),
      bottom('#3D4760', line('M92 180L96 210M148 180L144 210', '#2A3247', 3)),
      bottom('#1F6F60', line('M62 168L78 210M178 168L162 210', WHITE, 7)),
      bottom(
        '#C7372F',
        `${line('M60 196C90 208 150 208 180 196', GOLD, 6)}${dots(
          GOLD,
          [
            [82, 186],
            [102, 191],
            [138, 191],
            [158, 186],
          ],
          3,
        )}`,
      ),
      bottom('#9A6240', upright('#7D4C2E', 58, 186, 8, [164, 214])),
      bottom('#E3EFE6', upright('#A9D3C4', 62, 182, 15, [164, 214], 4)),
    ],
  },
  shoes: {
    view: [64, 162, 112],
    pieces: [
      shoes(shoe('#E2604A', WHITE, line('M-4 -1L5 2M-2 -5L7 -2', WHITE, 2.5))),
      shoes(shoe('#3B2E33', '#8C6F5A', line('M-13 4C-10 2 -8 1 -6 1', '#A99AA0', 3))),
      shoes(shoe('#5B9BE0', WHITE, `<path d="M-24 9C-23 5 -17 3 -13 3C-11 5 -11 8 -12 11H-23Z" fill="${WHITE}"/>`)),
      shoes(shoe('#C7372F', '#9E241D', `<rect x="-6" y="-2" width="12" height="8" rx="2" fill="${GOLD}" ${THIN}/>`)),
      shoes(
        `<path d="M-13 -14C-14 0 -25 2 -25 10C-25 14 -22 16 -18 16H18C22 16 24 13 23 9C22 3 14 0 13 -14Z" fill="#B98556" ${LINE}/>${line('M-23 11H22', '#7D4C2E')}<path d="M-15 -17H15C20 -17 20 -7 15 -7H-15C-20 -7 -20 -17 -15 -17Z" fill="${WHITE}" ${THIN}/>`,
      ),
      shoes(
        `<path d="M-22 8H20C25 8 25 16 20 16H-20C-26 16 -26 8 -22 8Z" fill="#F1D08A" ${LINE}/><path d="M-18 8C-14 -2 -2 -4 4 8M4 8C4 0 10 -4 14 -4" fill="none" stroke="#4A2B16" stroke-width="9" stroke-linecap="round"/>${line('M-18 8C-14 -2 -2 -4 4 8M4 8C4 0 10 -4 14 -4', '#5CC0B0', 4)}`,
      ),
    ],
  },
  bag: {
    view: [130, 148, 76],
    pieces: [
      bag('#C9935E', '#B9824F'),
      bag('#EFE4C8', '#D9A877', `<path d="M150 200H192V212H150Z" fill="#D9A877"/>`, '#E2604A'),
      bag('#2E9E83', WHITE, line('M140 203H200', WHITE, 5), WHITE),
      bag(
        '#C7372F',
        GOLD,
        dots(
          GOLD,
          [
            [156, 202],
            [170, 204],
            [185, 202],
            [156, 180],
            [185, 180],
          ],
          3,
        ),
      ),
      bag(
        '#E7B7AC',
        '#C98F82',
        dots(
          '#F6D8D0',
          [
            [154, 200],
            [164, 205],
            [176, 205],
            [187, 200],
            [158, 181],
            [171, 180],
            [184, 181],
          ],
          4.5,
        ),
        WHITE,
      ),
      bag('#A6DDEA', '#5DB5CC', `<path d="M186 178L178 208H186L194 178Z" fill="${WHITE}" opacity=".7"/>`, WHITE),
    ],
  },
  scarf: {
    view: [54, 78, 132],
    pieces: [
      scarf('#128270', '#0B6253', upright('#0B6253', 66, 176, 11, [110, 146])),
      scarf('#4A5878', '#3D4760', line('M66 146L90 108M84 150L108 112M104 150L128 112M124 150L148 112M146 170L170 130', GOLD, 3.5)),
      scarf(
        '#F3B562',
        '#E59C3C',
        `${upright(WHITE, 74, 170, 16, [108, 172], 4)}${line('M60 130C90 142 150 142 180 130M140 156H172', '#C9603A', 4)}`,
      ),
      scarf(WHITE, WHITE, line('M60 122C88 136 152 136 180 122M140 154H172M140 161H172', '#5B9BE0', 5)),
      scarf(
        '#D2443A',
        '#B8332A',
        dots(
          GOLD,
          [
            [84, 131],
            [104, 135],
            [124, 135],
            [158, 152],
          ],
          3,
        ),
        GOLD,
      ),
      scarf('#CBE9F1', '#A6DDEA', line('M72 120C90 130 110 133 130 132', WHITE, 4)),
    ],
  },
  hat: {
    view: [36, -52, 168],
    pieces: [
      `<path d="M64 62C62 32 88 12 120 12C152 12 178 32 176 62C150 51 90 51 64 62Z" fill="#F5A623" ${LINE}/>
      <path d="M120 12V52M92 18C85 29 82 42 82 55M148 18C155 29 158 42 158 55" fill="none" stroke="#C87D10" stroke-width="3"/>
      <path d="M60 64C84 46 156 46 180 64C184 70 178 74 170 72C140 63 100 63 70 72C62 74 56 70 60 64Z" fill="#DB8A14" ${LINE}/>
      <circle cx="120" cy="11" r="5" fill="#DB8A14" ${LINE}/>`,
      `${cloth('crown', 'M80 45L77 2C100 -5 140 -5 163 2L160 45C140 51 100 51 80 45Z', '#4A5878', line('M72 35C100 43 140 43 168 35', '#C7372F', 11))}
      <path d="M50 47C70 54 170 54 190 47C196 53 188 62 172 64C140 56 100 56 68 64C52 62 44 53 50 47Z" fill="#3D4760" ${LINE}/>`,
      `<path d="M74 46C72 12 92 -3 120 -3C148 -3 168 12 166 46Z" fill="#A8C686" ${LINE}/>
      <path d="M74 38C100 30 140 30 166 38C178 45 187 55 191 66C152 48 88 48 49 66C53 55 62 45 74 38Z" fill="#8FB06C" ${LINE}/>
      ${line('M66 53C98 40 142 40 174 53', '#DCEBC8', 3)}`,
      `${cloth(
        'cone',
        'M108 2C112 -3 128 -3 132 2L168 56C140 44 100 44 72 56Z',
        '#8E6BC9',
        `${line('M84 20L160 46M98 0L172 24', GOLD, 7)}${dots(
          '#FF8FA3',
          [
            [96, 44],
            [122, 18],
            [144, 50],
          ],
          5,
        )}`,
      )}
      <path d="${star(120, 0, 14)}" transform="translate(0 3)" fill="${GOLD}" ${THIN}/>`,
      `${cloth('knit', 'M64 58C62 22 88 6 120 6C152 6 178 22 176 58Z', '#D9695B', upright('#B94C40', 74, 166, 13, [0, 60]))}
      <path d="M62 48C92 36 148 36 178 48C184 54 184 64 178 68C148 56 92 56 62 68C56 64 56 54 62 48Z" fill="#F3D9C8" ${LINE}/>
      <circle cx="120" cy="5" r="11" fill="${WHITE}" ${LINE}/>`,
      `${cloth('straw', 'M76 45C74 12 94 -3 120 -3C146 -3 166 12 164 45Z', '#F1D08A', line('M70 33C100 25 140 25 170 33', '#5CC0B0', 10))}
      <path d="M40 58C56 34 184 34 200 58C202 64 196 68 188 66C152 51 88 51 52 66C44 68 38 64 40 58Z" fill="#E4BC6C" ${LINE}/>
      ${line('M58 55C92 41 148 41 182 55', '#C99B45', 3)}`,
    ],
  },
  glasses: {
    view: [50, 11, 140],
    pieces: [
      lenses((x) => `<circle cx="${x}" cy="81" r="16.5" fill="#fff" fill-opacity=".12" stroke="#C9922B" stroke-width="4"/>`, '#C9922B', 4),
      lenses(
        (x) => `<rect x="${x - 18}" y="67" width="36" height="28" rx="8" fill="#fff" fill-opacity=".2" stroke="#5B9BE0" stroke-width="6"/>`,
        '#5B9BE0',
        5,
      ),
      `${line('M66 76L54 72M174 76L186 72', '#E2604A', 6)}<path d="M66 70C90 62 150 62 174 70C180 84 172 98 154 98C138 98 130 92 120 90C110 92 102 98 86 98C68 98 60 84 66 70Z" fill="#F5A623" fill-opacity=".55" stroke="#E2604A" stroke-width="6" stroke-linejoin="round"/>${line('M76 76L86 72', WHITE, 4)}`,
      lenses(
        (x) => `<path d="${star(x, 82, 24)}" fill="#FFE08A" fill-opacity=".45" stroke="#D9488B" stroke-width="5" stroke-linejoin="round"/>`,
        '#D9488B',
        5,
      ),
      lenses(
        (x) =>
          `<circle cx="${x}" cy="81" r="17" fill="#fff" fill-opacity=".15" stroke="#8A4B22" stroke-width="7.5"/><path d="M${x - 12} 69A17 17 0 0 1 ${x + 4} 64.5" fill="none" stroke="#D08B4E" stroke-width="4" stroke-linecap="round"/>`,
        '#8A4B22',
        6,
      ),
      lenses(
        (x) =>
          `<path d="M${x - 19} 69H${x + 19}C${x + 20} 86 ${x + 11} 97 ${x} 97C${x - 11} 97 ${x - 20} 86 ${x - 19} 69Z" fill="#2D6F9E" stroke="#1C3F5C" stroke-width="4.5"/>${line(`M${x - 10} 84L${x - 2} 75`, '#BFE3F2', 4)}`,
        '#1C3F5C',
      ),
    ],
  },
  accessory: {
    view: [61, 127, 50],
    pieces: [
      pin(
        `${[0, 72, 144, 216, 288].map((turn) => `<ellipse cx="0" cy="-9" rx="6.5" ry="8" transform="rotate(${turn})" fill="#F0524F" ${THIN}/>`).join('')}<circle r="5" fill="${GOLD}" ${THIN}/>`,
      ),
      pin(`<circle r="13" fill="${GOLD}" ${THIN}/><circle r="8" fill="${WHITE}" ${THIN}/>${dots('#fff', [[-2.5, -2.5]], 2)}`),
      pin(
        `${Array.from({ length: 8 }, (_, i) => `<ellipse cx="0" cy="-10" rx="4.5" ry="7" transform="rotate(${i * 45})" fill="${WHITE}" ${THIN}/>`).join('')}<circle r="6" fill="${GOLD}" ${THIN}/>`,
      ),
      pin(
        `<path d="M-10 -17H10L4 0H-4Z" fill="#5B9BE0" ${THIN}/><circle cy="7" r="10" fill="${GOLD}" ${THIN}/><path d="${star(0, 7, 6)}" fill="${WHITE}"/>`,
      ),
      pin(
        `<path d="M0 14C-20 1 -15 -13 -6 -12C-2 -12 0 -8 0 -6C0 -8 2 -12 6 -12C15 -13 20 1 0 14Z" fill="#E58A6F" ${THIN}/>${line('M-9 -3L3 9M-4 -7L8 3', '#F6C4B2', 2.5)}`,
      ),
      pin(
        `<circle r="14" fill="#5DB5CC" ${THIN}/>${[0, 60, 120].map((turn) => `<path transform="rotate(${turn})" d="M0 -10V10M-3 -7L0 -4L3 -7M-3 7L0 4L3 7" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round"/>`).join('')}`,
      ),
    ],
  },
}

/**
 * Each piece gives two pictures from the same drawing: a layer in the full view and a card cut to
 * the slot's view. Names from `piecesOf` and drawings in `WARDROBE` are matched by position alone,
 * so both lists need the same order and length: swapping two drawings puts them under each other's
 * names, and a name without a drawing would write the word "undefined" into its SVG. The return
 * type in the inner callback keeps the pairs as tuples instead of arrays of mixed values.
 */
export const looks: [path: string, picture: () => Picture][] = [
  ['style2-look/base.png', picture(duck)],
  ...Object.entries(WARDROBE).flatMap(([slot, { view, pieces }]) =>
    piecesOf(slot as WardrobeSlot).flatMap((piece, i): [string, () => Picture][] => [
      [`style2-look/layer_${piece}.png`, picture(pieces[i]!)],
      [`style2-look/cards/${piece}.png`, picture(pieces[i]!, CARD_SIZE, view)],
    ]),
  ),
]
