/**
 * Draws the pictures of the local server's first data, so that no page stands empty: things on a table before a wall,
 * shops and their signs, faces, covers and places to walk to.
 */
import { drawAll, drawing, glyph, GROUNDS, shadow, type Ground, type Item, type Picture } from './artwork/paint'
import { brands, covers, faces, products, views } from './artwork/sample-pictures'
import { scenes } from './artwork/scenes'
import { shopFront } from '../server/pictures/shop-front'
import { SAMPLE_PRODUCTS } from '../server/samples/products'

function still(width: number, height: number, ground: Ground, [main, ...sides]: string[], share = 0.56): Picture {
  const [wall, table] = GROUNDS[ground]
  const size = Math.min(width, height) * share
  const floor = height * 0.86
  const middle = width / 2
  // The first of the small things stands before the main one, the others beside it.
  const places = [
    { x: middle + size * 0.62, y: floor + height * 0.05, size: size * 0.46 },
    { x: middle - size * 0.66, y: floor - height * 0.02, size: size * 0.42 },
    { x: middle + size * 1.12, y: floor - height * 0.03, size: size * 0.34 },
  ]
  const small = sides.map((art, index): Item => ({ art, ...places[index]! }))
  const items = [...small.slice(1), { art: main!, x: middle, y: floor, size }, ...small.slice(0, 1)]
  return {
    items,
    ground: drawing(
      width,
      height,
      `<path fill="${wall}" d="M0 0H${width}V${height}H0Z"/><path fill="${table}" d="M0 ${height * 0.66}H${width}V${height}H0Z"/>${items.map((item) => shadow(item.x, item.y - item.size * 0.04, item.size * 1.1)).join('')}`,
    ),
  }
}

function shop([, sign, front, cloth, wall, ...goods]: (typeof brands)[string]): Picture {
  const scale = 2
  return {
    ground: drawing(400 * scale, 250 * scale, shopFront({ front, cloth, wall, sign: glyph(sign, 186, 11, 28, front) }), '0 0 400 250'),
    items: goods.map((art, index) => ({ art, x: [141, 76, 205][index]! * scale, y: 186 * scale, size: [68, 54, 52][index]! * scale })),
  }
}

const sign = ([ground, name, front]: (typeof brands)[string]) =>
  drawing(256, 256, `<path fill="${GROUNDS[ground][1]}" d="M0 0H256V256H0Z"/>${glyph(name, 54, 54, 148, front)}`)

const HAIR = {
  long: [
    'M24 74C16 40 26 14 50 14C74 14 84 40 76 74Z',
    'M24 74C16 40 26 14 50 14C74 14 84 40 76 74C72 70 72 48 68 38C56 40 42 38 36 32C30 44 30 64 24 74Z',
  ],
  short: ['', 'M26 46C20 26 34 12 48 16C58 10 80 18 74 46C70 40 70 36 66 32C54 36 40 34 34 30C30 36 30 40 26 46Z'],
  bun: [
    'M50 2A12 12 0 1 1 50 26A12 12 0 1 1 50 2Z',
    'M27 50C20 26 34 15 50 15C66 15 80 26 73 50C71 40 68 34 62 30C54 34 46 34 38 30C32 34 29 40 27 50Z',
  ],
  bob: ['M25 60C18 34 28 14 50 14C72 14 82 34 75 60C74 66 26 66 25 60Z', 'M27 44C24 28 34 17 50 17C66 17 76 28 73 44L70 38H30Z'],
  ears: ['M26 36L24 8L44 22Z M74 36L76 8L56 22Z', 'M28 40C28 24 38 18 50 18C62 18 72 24 72 40C66 30 34 30 28 40Z'],
}

function face({ ground, hair, cut, skin, shirt, glasses }: (typeof faces)[number]): string {
  const [behind, before] = HAIR[cut]
  return drawing(
    256,
    256,
    `<path fill="${ground}" d="M0 0H100V100H0Z"/><path d="${behind}" fill="${hair}"/>
    <path d="M14 104C14 82 32 74 50 74C68 74 86 82 86 104Z" fill="${shirt}"/><path d="M42 62h16v14c0 8 -16 8 -16 0z" fill="${skin}"/>
    <ellipse cx="50" cy="47" rx="22" ry="24" fill="${skin}"/><path d="${before}" fill="${hair}"/>
    <circle cx="42" cy="49" r="2.6" fill="#3B2A22"/><circle cx="58" cy="49" r="2.6" fill="#3B2A22"/>
    <circle cx="36" cy="55" r="3.4" fill="#F08A6A" opacity=".4"/><circle cx="64" cy="55" r="3.4" fill="#F08A6A" opacity=".4"/>
    ${glasses ? '<g fill="none" stroke="#3B2A22" stroke-width="1.8"><circle cx="42" cy="49" r="6.4"/><circle cx="58" cy="49" r="6.4"/><path d="M48.4 49h3.2"/></g>' : ''}
    <path d="M44 58q6 5 12 0" fill="none" stroke="#3B2A22" stroke-width="2.4" stroke-linecap="round"/>`,
    '0 0 100 100',
  )
}

const view = (scene: string): Picture => ({ ground: drawing(800, 600, scene, '0 0 400 300') })
const small = (ground: string): Picture => ({ ground })

/** The thing alone and larger, and as it comes out of its parcel. */
function otherViews(key: string): (readonly [string, () => Picture])[] {
  const grounds = Object.keys(GROUNDS) as Ground[]
  const [ground, thing] = products[key]!
  const next = (steps: number) => grounds[(grounds.indexOf(ground) + steps) % grounds.length]!
  return [
    [`products/${key}-close.png`, () => still(600, 600, next(1), [thing!], 0.64)],
    [`products/${key}-parcel.png`, () => still(600, 600, next(2), [thing!, 'package'])],
  ]
}

await drawAll('server/static/images', 'samples', [
  ...Object.entries(products).map(
    ([name, [ground, ...things]]) => [`products/${name}.png`, () => still(600, 600, ground, things)] as const,
  ),
  ...SAMPLE_PRODUCTS.filter(({ way }) => way === 'express').flatMap(({ key }) => otherViews(key)),
  ...Object.entries(covers).map(([name, [ground, ...things]]) => [`covers/${name}.png`, () => still(750, 420, ground, things)] as const),
  ...Object.entries(scenes).map(([name, scene]) => [`scenes/${name}.png`, () => view(scene)] as const),
  ...Object.entries(views).map(([name, scene]) => [`covers/${name}.png`, () => view(scenes[scene]!)] as const),
  ...Object.entries(brands).flatMap(
    ([name, brand]) =>
      [
        [`brands/${name}.png`, () => small(sign(brand))],
        [`covers/brand-${name}.png`, () => shop(brand)],
      ] as const,
  ),
  ...faces.map((look, index) => [`avatars/avatar-${String(index + 1).padStart(2, '0')}.png`, () => small(face(look))] as const),
])
