/** Fronts of restaurants and rental shops of which there is no photo, and what stands for them in lists. */
import { drawPicture, type Part } from '../pictures/draw'
import { shopFront } from '../pictures/shop-front'
import { pictureFile } from '../site'

/** What lies in the window, by a part of the cuisine's name. */
const GOODS: [RegExp, string[]][] = [
  [/烧肉|烤/, ['cut-of-meat', 'poultry-leg', 'eggplant']],
  [/鱼/, ['fish', 'hot-pepper', 'pot-of-food']],
  [/锅|椰子鸡/, ['pot-of-food', 'hot-pepper', 'fried-shrimp']],
  [/甜|饮/, ['tropical-drink', 'hot-beverage', 'bread']],
  [/茶|咖啡/, ['hot-beverage', 'bread', 'tropical-drink']],
  [/烘焙/, ['bread', 'hot-beverage', 'bread']],
  [/素/, ['green-salad', 'eggplant', 'cooked-rice']],
  [/川/, ['hot-pepper', 'pot-of-food', 'fish']],
  [/粤|京/, ['poultry-leg', 'fried-shrimp', 'cooked-rice']],
]
const ANY_GOODS = ['cooked-rice', 'pot-of-food', 'fish']
export const goodsOf = (cuisine: string) => GOODS.find(([named]) => named.test(cuisine))?.[1] ?? ANY_GOODS

/** Wood or paint, and the cloth above the window. */
const COLORS = [
  { front: '#8B372C', cloth: '#DB6747', wall: '#F1DEC9' },
  { front: '#33584A', cloth: '#5F946F', wall: '#E9E4D2' },
  { front: '#3E4E68', cloth: '#6E8FB5', wall: '#E6E4DE' },
  { front: '#6B4A2F', cloth: '#E0A23B', wall: '#F3E6D0' },
  { front: '#5A3F5E', cloth: '#A87BA6', wall: '#EFE3E6' },
]
const WALLS = ['#F7E6DD', '#EAEFDC', '#E4ECF4', '#F6ECDA', '#EEE8F2']
const icon = (name: string) => pictureFile(`/static/images/icons/${name}.png`)
/** The same name always has the same colours. */
const pick = <Item,>(items: Item[], name: string): Item =>
  items[[...name].reduce((sum, sign) => sum + sign.codePointAt(0)!, 0) % items.length]!

const sign = (name: string): Part[] =>
  name
    ? [
        '<rect x="60" y="5" width="280" height="40" rx="20" fill="#F8F1E4"/>',
        { words: name, x: 200, y: 31.5, size: 18, color: '#3B2A22', weight: 600, align: 'middle', width: 250 },
      ]
    : []
const onBoard = (goods: string[]): Part[] =>
  goods.map((name, index) => {
    const size = [66, 50, 50][index]!
    return { picture: icon(name), x: [141, 76, 205][index]! - size / 2, y: 184 - size, width: size, height: size }
  })

export const drawFront = (name: string, cuisine: string): Promise<Buffer> =>
  drawPicture(400, 250, [shopFront({ ...pick(COLORS, name), sign: '' }), ...sign(name), ...onBoard(goodsOf(cuisine))], 'jpeg', 2)

/** A car or a bicycle, so wide at this place. */
const vehicle = (kind: string, x: number, y: number, width: number): Part =>
  kind === '租车'
    ? `<g transform="translate(${x} ${y}) scale(${width / 100})">
        <path d="M20 24 31 7Q34 3 39 3H64Q69 3 72 7L84 24Z" fill="#C94F38"/>
        <path d="M28 23 36 11Q37 9 40 9H49V23ZM53 9H63Q66 9 68 12L76 23H53Z" fill="#DCEBF2"/>
        <path d="M10 22H86Q97 24 97 35V39Q97 43 93 43H7Q3 43 3 39V31Q3 24 10 22Z" fill="#E2694F"/>
        <path d="M90 28H96V33H90ZM3 28H8V33H3Z" fill="#FFD466"/>
        <g fill="#3B2A22"><circle cx="25" cy="42" r="9"/><circle cx="75" cy="42" r="9"/></g>
        <g fill="#E6E1D8"><circle cx="25" cy="42" r="4"/><circle cx="75" cy="42" r="4"/></g>
      </g>`
    : { picture: pictureFile('/static/images/products/bike.png'), x, y, width, height: width / 2 }

/** The window holds what is rented. */
export const drawRental = (name: string, kind: string): Promise<Buffer> =>
  drawPicture(
    400,
    250,
    [
      shopFront({ ...pick(COLORS, name), sign: '' }),
      ...sign(name),
      kind === '租车' ? vehicle(kind, 66, 116, 150) : vehicle(kind, 38, 102, 206),
    ],
    'jpeg',
    2,
  )

/** Small, for a row of a list: no words could be read there. */
const drawSmall = (name: string, thing: Part): Promise<Buffer> =>
  drawPicture(120, 120, [`<path d="M0 0H120V120H0Z" fill="${pick(WALLS, name)}"/>`, thing], 'jpeg', 2)
export const drawDish = (cuisine: string): Promise<Buffer> =>
  drawSmall(cuisine, { picture: icon(goodsOf(cuisine)[0]!), x: 24, y: 24, width: 72, height: 72 })
