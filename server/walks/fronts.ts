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
const goodsOf = (cuisine: string) => GOODS.find(([named]) => named.test(cuisine))?.[1] ?? ANY_GOODS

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

const sign = (name: string): Part[] => [
  '<rect x="60" y="5" width="280" height="40" rx="20" fill="#F8F1E4"/>',
  { words: name, x: 200, y: 31.5, size: 18, color: '#3B2A22', weight: 600, align: 'middle', width: 250 },
]
const onBoard = (goods: string[]): Part[] =>
  goods.map((name, index) => {
    const size = [66, 50, 50][index]!
    return { picture: icon(name), x: [141, 76, 205][index]! - size / 2, y: 184 - size, width: size, height: size }
  })

export const drawFront = (name: string, cuisine: string): Promise<Buffer> =>
  drawPicture(400, 250, [shopFront({ ...pick(COLORS, name), sign: '' }), ...sign(name), ...onBoard(goodsOf(cuisine))], 'jpeg', 2)

/** The window holds what is rented. */
export const drawRental = (name: string): Promise<Buffer> =>
  drawPicture(
    400,
    250,
    [
      shopFront({ ...pick(COLORS, name), sign: '' }),
      ...sign(name),
      { picture: pictureFile('/static/images/products/bike.png'), x: 38, y: 102, width: 206, height: 102 },
    ],
    'jpeg',
    2,
  )

/** Small, for a row of a list: no words could be read there. */
export const drawDish = (cuisine: string): Promise<Buffer> =>
  drawPicture(
    120,
    120,
    [
      `<path d="M0 0H120V120H0Z" fill="${pick(WALLS, cuisine)}"/>`,
      { picture: icon(goodsOf(cuisine)[0]!), x: 24, y: 24, width: 72, height: 72 },
    ],
    'jpeg',
    2,
  )
