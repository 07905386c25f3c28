/** Places to walk to, drawn from a few parts in a field of 400 by 300. */

const times = (count: number, part: (index: number) => string) => Array.from({ length: count }, (_, index) => part(index)).join('')

/**
 * The gradient runs over the full height of the field, and without `low` both stops are equal,
 * which gives an even colour. The path covers all 400 by 300, so this has to come first in a
 * scene: whatever stood before it would be painted over. The id is fixed, so a scene calls this
 * once at most.
 */
const sky = (color: string, low = color) =>
  `<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${color}"/><stop offset="1" stop-color="${low}"/></linearGradient><path fill="url(#sky)" d="M0 0H400V300H0Z"/>`
/**
 * Comes before hills and water, which then hide its lower part. In `lake` the circle reaches from
 * y 92 to 168, but the far ridge stands near y 119 there, so only the top of the sun shows.
 */
const sun = (x: number, y: number, radius = 24, color = '#F4B860') => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}"/>`
/**
 * `y` is where the far ridge meets the left edge; the near one starts 26 lower and is painted over
 * it. With 140 they start at 140 and 166. Both are filled down to 300, so what stands on the
 * ground or in front must come later.
 */
const hills = (far: string, near: string, y = 140) =>
  `<path d="M0 ${y}C70 ${y - 44} 120 ${y - 22} 170 ${y - 10}C230 ${y - 56} 310 ${y - 48} 400 ${y - 6}V300H0Z" fill="${far}"/><path d="M0 ${y + 26}C80 ${y - 4} 160 ${y + 10} 220 ${y + 16}C290 ${y - 10} 350 ${y} 400 ${y + 16}V300H0Z" fill="${near}"/>`
/**
 * `y` holds at both edges, and the middle rises by 9, three quarters of the 12 by which the
 * control points are lifted: 250 gives 241 at x 200. It hides the feet of what was drawn before
 * it, as with the pines in `temple`; the trees in `campus` come after it and stand on top.
 */
const field = (color: string, y: number) => `<path fill="${color}" d="M0 ${y}C110 ${y - 12} 290 ${y - 12} 400 ${y}V300H0Z"/>`
/**
 * Fills everything below `y`. The strokes of light keep their x and move with `y` alone, from 32
 * to 76 below it: the usual 204 puts them between 236 and 280, still inside the picture.
 */
const water = (color: string, light: string, y = 204) =>
  `<path fill="${color}" d="M0 ${y}H400V300H0Z"/><path d="M20 ${y + 32}h54M300 ${y + 42}h66M90 ${y + 72}h130M30 ${y + 66}h34M310 ${y + 76}h50" stroke="${light}" stroke-width="4" stroke-linecap="round"/>`
/**
 * The point given is the left end of the hull's upper edge, not its middle. The hull is 74 wide
 * and 16 deep, so `boat(172, 250)` spans 172 to 246 and reaches down to 266, with the cover from
 * 188 to 230.
 */
const boat = (x: number, y: number) =>
  `<path d="M${x} ${y}h74c-4 12 -12 16 -37 16s-33 -4 -37 -16z" fill="#5D4632"/><path d="M${x + 16} ${y}c2 -18 40 -18 42 0z" fill="#3F4546"/>`
/**
 * Scaling starts at the hull's upper left corner, so a larger boat grows to the right, upwards and
 * downwards from there. At 1.5 the hull is 111 wide and the tall sail 66 high. `cloth` colours the
 * tall sail only; the small one stays a translucent white.
 */
const sail = (x: number, y: number, size = 1, cloth = '#FBEBD0') =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path d="M0 0h74c-6 14 -16 16 -37 16s-31 -2 -37 -16z" fill="#5A4148"/><path d="M36 0v-44l28 38z" fill="${cloth}"/><path d="M31 0v-34l-20 30z" fill="#fff" opacity=".7"/></g>`
/**
 * Nine strands, 13 apart, start at y -6 so that their round ends stay out of sight. The remainder
 * makes the lengths look uneven yet the same on every run: index 0 drops by 98, index 1 by 98 + 37
 * = 135, index 2 by 98 + 33 = 131.
 */
const willow = (x: number) =>
  times(
    9,
    (index) =>
      `<path d="M${x - 4 + index * 13} -6c16 ${36 + index * 4} 6 ${72 - index * 3} 12 ${98 + ((index * 37) % 41)}" fill="none" stroke="${index % 2 ? '#6D9B6B' : '#89B07C'}" stroke-width="5" stroke-linecap="round"/>`,
  )
/** White walls under dark tiles. */
const house = (x: number, y: number, width: number, height = 82) =>
  `<path d="M${x} ${y}h${width}v${height}h${-width}z" fill="#FCF8EF"/><path d="M${x - 9} ${y + 3}l15 -21h${width - 12}l15 21z" fill="#52595A"/><path d="M${x - 9} ${y + 3}h${width + 18}v4h${-width - 18}z" fill="#3F4546"/>${times(
    Math.floor((width - 8) / 30),
    (index) => `<path d="M${x + 12 + index * 30} ${y + 20}h13v17h-13z" fill="#8B6A4C"/>`,
  )}`
/**
 * The origin is the foot of the trunk, so `y` is the ground and the tree grows upwards, 120 high
 * at size 1. `tree(60, 184, 0.5)` therefore reaches up to 124. The crown comes after the trunk to
 * cover its upper end, and the light circle comes last.
 */
const tree = (x: number, y: number, size: number, dark = '#7FA66B', light = '#9BBE7E') =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path d="M-5 0v-60h10v60z" fill="#8C7A66"/><circle cy="-82" r="38" fill="${dark}"/><circle cx="-24" cy="-62" r="24" fill="${dark}"/><circle cx="25" cy="-64" r="24" fill="${dark}"/><circle cx="-10" cy="-94" r="22" fill="${light}"/></g>`
/**
 * Stands on its foot like `tree`, 94 high at size 1. Each tier begins below the tip of the one
 * under it. All three run in the same direction, so the overlaps stay filled instead of becoming
 * holes.
 */
const pine = (x: number, y: number, size: number, color = '#5D8F6B') =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path d="M-4 0v-14h8v14z" fill="#7A5A40"/><path d="M-28 -12L0 -60L28 -12ZM-22 -38L0 -78L22 -38ZM-15 -62L0 -94L15 -62Z" fill="${color}"/></g>`
/**
 * Built from the foot upwards: five floors of 26, whose `half` shrinks from 30 to 14. Each wall is
 * painted after the roof beneath it and covers that roof's upper middle. The highest roof ends at
 * -26 * 5 - 6 = -136, exactly where the spire begins, so another number of floors needs another
 * place for the spire. The whole is 162 high at size 1.
 */
const pagoda = (x: number, y: number, size: number, roof = '#6F5358', wall = '#E9D3B8') =>
  `<g transform="translate(${x} ${y}) scale(${size})">${times(5, (floor) => {
    const half = 30 - floor * 4
    const top = -26 * (floor + 1)
    return `<path d="M${-half + 5} ${top}h${half * 2 - 10}v26h${-half * 2 + 10}z" fill="${wall}"/><path d="M-4 ${top + 12}h8v14h-8z" fill="${roof}"/><path d="M${-half - 7} ${top + 6}c8 -1 12 -6 14 -12h${half * 2 - 14}c2 6 6 11 14 12z" fill="${roof}"/>`
  })}<path d="M-2.5 -136v-26h5v26z" fill="${roof}"/></g>`
/**
 * `x` and `y` are the middle of the body; the cord begins 22 above and the tassel ends 24 below.
 * In `market` the offsets follow the sagging line so that the cords meet it: at x 40 the cord
 * starts at 98 - 22 = 76, and the line passes near 82.
 */
const lantern = (x: number, y: number) =>
  `<path d="M${x} ${y - 22}v14M${x} ${y + 12}v12" stroke="#8C4A2C" stroke-width="2.5"/><ellipse cx="${x}" cy="${y}" rx="13" ry="12" fill="#D9533B"/><path d="M${x - 6} ${y - 10.5}h12v-3h-12zM${x - 6} ${y + 13.5}h12v-3h-12z" fill="#F0C36A"/>`
/**
 * The place comes from the transform because `H2` is absolute: it counts from the cloud's own
 * origin, and would point to the picture's left edge if `x` and `y` were written into the path.
 */
const cloud = (x: number, y: number, size = 1) =>
  `<path transform="translate(${x} ${y}) scale(${size})" d="M0 0a16 16 0 0 1 30 -8a20 20 0 0 1 36 6a13 13 0 0 1 2 26H2a12 12 0 0 1 -2 -24z" fill="#fff" opacity=".85"/>`
/** A house with rows of windows: school, hotel, city. */
const block = (x: number, y: number, width: number, height: number, wall: string, pane: string, gap = 26) =>
  `<path d="M${x} ${y}h${width}v${height}h${-width}z" fill="${wall}"/>${times(Math.floor((height - 12) / gap), (row) =>
    times(
      Math.floor((width - 10) / gap),
      (column) => `<path d="M${x + 10 + column * gap} ${y + 12 + row * gap}h${gap - 12}v${gap - 11}h${12 - gap}z" fill="${pane}"/>`,
    ),
  )}`
/**
 * Strips are always 20 wide and rounded up in number, so a width of 90 would give five strips and
 * cover 100. They start with `color`, so an odd number also ends with it.
 */
const awning = (x: number, y: number, width: number, color: string) =>
  times(
    Math.ceil(width / 20),
    (index) => `<path d="M${x + index * 20} ${y}h20v14a10 7 0 0 1 -20 0z" fill="${index % 2 ? '#F8F1E4' : color}"/>`,
  )
/**
 * Only `x` is free: the heights fit the ground of `market`, which begins at 240, while the counter
 * reaches 246 and the posts 242. The six goods stay within the counter's 100, the last ending at
 * 14 + 72.5 + 8 = 94.5. The awning comes last to cover the tops of the posts.
 */
const stall = (x: number, color: string, goods: string) =>
  `<path d="M${x + 4} 150h4v92h-4zM${x + 92} 150h4v92h-4z" fill="#7A5A40"/><path d="M${x} 206h100v40h-100z" fill="#B9824F"/><path d="M${x} 206h100v6h-100z" fill="#8A5A34"/>${times(
    6,
    (index) => `<circle cx="${x + 14 + index * 14.5}" cy="${199 - (index % 2) * 3}" r="8" fill="${goods}"/>`,
  )}${awning(x, 138, 100, color)}`

/**
 * `shelf` takes the remainder by 7, the length of this list: a shorter list would give books
 * without a colour, and a longer one colours that never appear.
 */
const BOOKS = ['#E8D9BD', '#F0B444', '#F5EEE0', '#2F6B5E', '#B9526A', '#D06A4A', '#7890A8']
/**
 * `y` is the top of the board on which the books stand. `first` shifts colours, widths and
 * heights, so that shelves differ. Books are at most 85 high, so shelves 102 apart leave at least
 * 5 below the 12 of the board above.
 */
const shelf = (y: number, first: number) =>
  times(19, (index) => {
    // Heights lie between 62 and 85 and look random but are fixed: with `first` 0, index 1 gives
    // 62 + 29 % 24 = 67 and index 2 gives 62 + 58 % 24 = 72. No two books on one shelf are equally
    // high.
    const [x, height] = [2 + index * 21, 62 + ((index * 29 + first * 13) % 24)]
    // Widths are 17, 19 or 21 in steps of 21, so neighbours touch at most and never overlap. The
    // band is 17 wide, the narrowest book, and so fits them all.
    return `<rect x="${x}" y="${y - height}" width="${17 + ((index + first) % 3) * 2}" height="${height}" rx="1.5" fill="${BOOKS[(index + first) % 7]}"/><path d="M${x} ${y - height + 10}h17v4h-17z" opacity=".14"/>`
  }) + `<path d="M0 ${y}H400v12H0Z" fill="#A97951"/>`

/** A street that runs into the picture between trees. */
const avenue = `<path fill="#DCEAF0" d="M0 0H400V300H0Z"/><g transform="translate(0 -40) scale(1.3333 1.22)"><path d="M0 60l96 54v110H0z" fill="#E9C9A6"/><path d="M300 50l-100 62v112h100z" fill="#DDAF8C"/><path d="M12 110l22 8v34l-22 -4zM52 124l18 7v28l-18 -4zM262 108l24 -8v38l-24 4zM226 124l18 -7v30l-18 4z" fill="#7E5A45"/><path d="M0 222h300v78H0z" fill="#E6DAC6"/><path d="M96 224h104l100 76H0z" fill="#CFC4B4"/><path d="M146 224h8l10 76h-28z" fill="#F3EBDD"/><path d="M60 250v-120h12v120zM228 250v-120h12v120zM104 228v-80h7v80zM190 228v-80h7v80z" fill="#8C7A66"/><g fill="#7FA66B"><circle cx="50" cy="84" r="56"/><circle cx="252" cy="80" r="58"/><circle cx="106" cy="112" r="34"/><circle cx="196" cy="112" r="34"/></g><g fill="#9BBE7E"><circle cx="36" cy="62" r="34"/><circle cx="262" cy="52" r="36"/><circle cx="102" cy="98" r="20"/><circle cx="202" cy="98" r="20"/></g><g fill="#F0C25E"><circle cx="80" cy="92" r="9"/><circle cx="226" cy="108" r="10"/><circle cx="120" cy="128" r="6"/><circle cx="86" cy="278" r="4"/><circle cx="222" cy="270" r="4"/></g></g>`
/**
 * Drawn for water that begins at 204, and placed after it: the last path is the reflection, which
 * lets the water through. The arch is left open in the first path, so what lies behind shows
 * there. Its underside peaks 28.5 above 214, and the darker shape mirrors it as far below.
 */
const archBridge =
  '<path d="M92 206C140 146 260 146 308 206V214H254C250 176 150 176 146 214H92Z" fill="#E6DCCB"/><path d="M92 206C140 146 260 146 308 206" fill="none" stroke="#C3B49B" stroke-width="5"/><path d="M146 214C150 252 250 252 254 214Z" fill="#7BAA9F"/><path d="M92 214H146C150 250 250 250 254 214H308C262 262 138 262 92 214Z" fill="#BFD0C3" opacity=".55"/>'

/**
 * Each value is the inside of a picture without its root element, so whoever uses it supplies
 * that, with a view of 400 by 300. Later parts cover earlier ones, so the order runs from back to
 * front. The strings are made once, when the module loads, which is why the constants they use
 * must stand above.
 */
export const scenes: Record<string, string> = {
  canal:
    sky('#F6EBD3') +
    sun(292, 62) +
    hills('#CBD8C4', '#A9C2AE') +
    house(-14, 140, 92) +
    house(316, 128, 100) +
    water('#8FBBB0', '#C7DED6') +
    archBridge +
    boat(172, 250) +
    willow(0),
  oldtown:
    sky('#FBEBD0', '#F8DDBB') +
    sun(200, 74, 30, '#FFF4D6') +
    hills('#E9D2B0', '#DDC29C', 150) +
    house(-30, 112, 150, 150) +
    house(280, 104, 150, 160) +
    house(128, 146, 66, 90) +
    house(212, 150, 62, 90) +
    '<path d="M120 236H280L400 300H0Z" fill="#CDBFA9"/><path d="M150 250h100M120 268h160M80 288h240" stroke="#B8A88F" stroke-width="3"/>' +
    times(4, (index) => lantern(30 + index * 24, 182 - index * 4)) +
    times(4, (index) => lantern(370 - index * 24, 178 - index * 4)),
  lake:
    sky('#F7B267', '#FCE3B6') +
    sun(262, 130, 38, '#FFF4D6') +
    hills('#C98B6B', '#8F6A66', 160) +
    pagoda(66, 162, 0.42, '#5F464B', '#8F6A66') +
    water('#E9A777', '#D98F66', 184) +
    '<path d="M226 196h72M234 212h54M242 230h40M250 248h24" stroke="#FFF0CC" stroke-width="7" stroke-linecap="round"/>' +
    sail(104, 244, 1.15),
  hill:
    sky('#DFF0EE', '#F4F3DC') +
    sun(90, 70, 26, '#FFE7A8') +
    cloud(230, 66, 0.9) +
    hills('#BFDAB8', '#9CC48F', 128) +
    times(
      5,
      (row) =>
        `<path d="M-10 ${196 + row * 24}C90 ${168 + row * 24} 260 ${222 + row * 20} 410 ${176 + row * 24}" fill="none" stroke="${row % 2 ? '#6FA263' : '#86B576'}" stroke-width="17" stroke-linecap="round"/>`,
    ) +
    pagoda(292, 166, 0.5) +
    tree(60, 184, 0.5) +
    tree(356, 176, 0.42),
  temple:
    sky('#FCE9D8', '#F9D9BE') +
    sun(292, 84, 34, '#F6A96B') +
    hills('#D7CDA6', '#A9BF82', 168) +
    pagoda(200, 252, 1.22, '#A84B34', '#F4E2C4') +
    pine(70, 258, 1.1) +
    pine(124, 248, 0.7, '#76A17C') +
    pine(334, 262, 1.2) +
    pine(284, 246, 0.66, '#76A17C') +
    field('#8FAE6E', 250) +
    '<path d="M184 250h32l26 50h-84z" fill="#E6DAC6"/>',
  market:
    sky('#3F4A6B', '#8C6A86') +
    sun(318, 56, 20, '#FDF0C8') +
    block(-10, 96, 110, 160, '#594A6B', '#F5CF86') +
    block(300, 84, 120, 170, '#4F4466', '#F5CF86') +
    block(110, 112, 180, 120, '#6A5578', '#D9B27C', 30) +
    '<path fill="#B99A86" d="M0 240H400V300H0Z"/>' +
    '<path d="M0 70C120 110 280 110 400 66" fill="none" stroke="#3B3350" stroke-width="2.5"/>' +
    times(6, (index) => lantern(40 + index * 64, 106 + [-8, 4, 10, 10, 3, -9][index]!)) +
    stall(24, '#D9694A', '#F0A33C') +
    stall(150, '#2F7D6B', '#E25B4B') +
    stall(276, '#E0A93B', '#8DB35E'),
  campus:
    sky('#DCEBF6', '#F3F4E8') +
    cloud(60, 70) +
    cloud(300, 54, 0.7) +
    block(70, 128, 260, 112, '#D98C6A', '#FBE9CF', 30) +
    '<path d="M166 128v-48h68v48z" fill="#C97856"/><path d="M156 84L200 52L244 84Z" fill="#7A4A3A"/><circle cx="200" cy="102" r="14" fill="#FFF8EA"/><path d="M200 94v8l6 4" fill="none" stroke="#7A4A3A" stroke-width="2.5"/><path d="M182 240v-46a18 18 0 0 1 36 0v46z" fill="#7A4A3A"/>' +
    field('#9CC48F', 240) +
    '<path d="M184 238h32l40 62h-112z" fill="#EADFCB"/>' +
    tree(44, 262, 0.95) +
    tree(358, 262, 1),
  museum:
    sky('#E9E4F2', '#F7EFE6') +
    cloud(40, 60, 0.8) +
    '<path d="M92 128L200 70L308 128Z" fill="#D9CBB8"/><path d="M114 122L200 78L286 122Z" fill="#C8B7A0"/><path d="M92 128h216v14h-216zM84 238h232v10h-232zM74 248h252v12h-252z" fill="#E8DCCB"/><path d="M104 142h192v96h-192z" fill="#8D7C86"/>' +
    times(6, (index) => `<path d="M${108 + index * 33.6} 142h16v96h-16z" fill="#F4EADB"/>`) +
    field('#B7CDA0', 258) +
    tree(34, 270, 0.8) +
    tree(368, 270, 0.85),
  garden:
    sky('#EAF3E4') +
    '<path d="M0 92H400V250H0Z" fill="#FBF7EE"/><path d="M0 78H400V96H0Z" fill="#52595A"/><circle cx="200" cy="172" r="66" fill="#B9D7C4"/><path d="M140 200C160 168 180 186 200 176S246 170 262 194A66 66 0 0 1 140 200Z" fill="#8FBF97"/><path d="M150 214A66 66 0 0 0 250 214Z" fill="#A9CFD6"/>' +
    pagoda(214, 198, 0.36) +
    '<circle cx="200" cy="172" r="66" fill="none" stroke="#B8AE9C" stroke-width="9"/>' +
    field('#C9D9AE', 246) +
    times(
      5,
      (index) =>
        `<path d="M${34 + index * 15} 262c4 -70 -4 -120 ${2 + index} -170" fill="none" stroke="${index % 2 ? '#6D9B6B' : '#86B17C'}" stroke-width="7"/><path d="M${36 + index * 15} ${120 + index * 22}c16 -10 26 -6 34 2c-12 8 -24 8 -34 -2z" fill="#7FA66B"/>`,
    ) +
    times(
      7,
      (index) => `<circle cx="${292 + index * 15}" cy="${250 - (index % 3) * 12}" r="9" fill="${index % 2 ? '#E88BA0' : '#F5B8C4'}"/>`,
    ),
  harbour:
    sky('#CFE6F0', '#F5F1DC') +
    sun(84, 84, 26, '#FFE3A0') +
    cloud(230, 60, 1) +
    '<path d="M300 204c20 -30 60 -40 110 -36v40z" fill="#9DB793"/><path d="M338 170l6 -92h22l6 92z" fill="#FCF8EF"/><path d="M341 128h28l1.5 20h-31z" fill="#D9533B"/><path d="M340 78h30l-6 -20h-18z" fill="#D9533B"/><path d="M346 62h18v14h-18z" fill="#FFE9A8"/>' +
    water('#7FB4C9', '#B8DAE4', 196) +
    sail(54, 226, 1.5) +
    sail(214, 216, 0.8, '#F4C56C'),
  hotel:
    sky('#F3CDB4', '#FBEBD6') +
    sun(320, 96, 30, '#FFF4D6') +
    block(140, 66, 120, 186, '#5F7C8A', '#FCE3A6', 28) +
    block(60, 130, 84, 122, '#86A0A8', '#FCE9C0', 28) +
    block(256, 118, 84, 134, '#77929C', '#FCE9C0', 28) +
    '<path d="M164 252v-34h72v34z" fill="#3F5560"/>' +
    awning(156, 212, 80, '#D9694A') +
    field('#C9B79C', 250) +
    tree(40, 268, 0.72) +
    tree(362, 268, 0.78),
  street: avenue,
  coffee:
    '<path fill="#C99B6C" d="M0 0H400V300H0Z"/><path d="M0 8h400M0 62h400M0 116h400M0 170h400M0 224h400M0 278h400" stroke="#B98A5B" stroke-width="3"/><g transform="translate(52 0)"><ellipse cx="156" cy="166" rx="112" ry="110" fill="#7A5230" opacity=".28"/><circle cx="148" cy="152" r="108" fill="#FBF6EC"/><circle cx="148" cy="152" r="92" fill="#EFE6D6"/><circle cx="148" cy="152" r="74" fill="#fff"/><circle cx="148" cy="152" r="64" fill="#9A6136"/><path d="M148 200C112 180 100 150 116 128C128 116 142 122 148 134C154 122 168 116 180 128C196 150 184 180 148 200Z" fill="#F7E6CB"/><path d="M148 186C124 170 116 152 126 140C136 132 144 140 148 150C152 140 160 132 170 140C180 152 172 170 148 186Z" fill="#C28A58"/><path d="M148 174C134 164 132 154 138 150C144 148 146 152 148 158C150 152 152 148 158 150C164 154 162 164 148 174Z" fill="#F7E6CB"/><path d="M216 122c34 -12 48 6 44 26c-4 18 -24 22 -42 16" fill="none" stroke="#fff" stroke-width="14" stroke-linecap="round"/></g>',
  bookshelf: `<path fill="#5E3F29" d="M0 0H400V300H0Z"/>${shelf(88, 0)}${shelf(190, 3)}${shelf(292, 5)}`,
}
