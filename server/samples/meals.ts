/** What guests have ordered at the table: in the tea house and in the dumpling kitchen there is one in every status. */

/** The bill keeps name and price as they were: [name, yuan, picture]. */
const DISHES: Record<number, [name: string, price: number, picture: string]> = {
  6: ['栗子蛋糕', 24, 'cake'],
  7: ['葱油拌面', 16, 'noodles'],
  8: ['芝麻汤圆', 14, 'tangyuan'],
  9: ['冰杨梅汤', 18, 'icedrink'],
  10: ['明前龙井', 38, 'greentea'],
  11: ['老树红茶', 58, 'teapot'],
  12: ['当季鲜果', 16, 'strawberry'],
  18: ['鲜肉蒸饺', 20, 'dumplings'],
}

interface SampleMeal {
  id: number
  member_id: number
  store_id: number
  table_no: string
  people_count: number
  status: number
  minutes: number
  items: { id: number; name: string; price: number; picture: string; quantity: number }[]
  remark: string
  merchant_remark: string
}

const meal = (
  id: number,
  store_id: number,
  member_id: number,
  table_no: string,
  people_count: number,
  status: number,
  minutes: number,
  /** "10*2" are two of dish 10. */
  dishes: string,
  remark = '',
  merchant_remark = '',
): SampleMeal => ({
  id,
  store_id,
  member_id,
  table_no,
  people_count,
  status,
  minutes,
  remark,
  merchant_remark,
  items: dishes.split(' ').map((text) => {
    const [id = 0, quantity = 0] = text.split('*').map(Number)
    const [name, price, picture] = DISHES[id]!
    return { id, name, price, picture, quantity }
  }),
})

const DAY = 24 * 60
/** No guest has another order with the id of a meal. */
export const SAMPLE_MEALS = [
  meal(26, 11, 2, '小桌 5', 2, 0, 3, '10*2 6*1'),
  meal(27, 11, 3, '院子 8', 4, 1, 9, '11*2 12*1 8*2', '有老人，汤圆煮软一点'),
  meal(28, 11, 12, '圆桌 3', 6, 1, 6, '10*1'),
  meal(29, 11, 10, '包间 10', 6, 2, 18, '11*3 6*2 12*2', '', '包间，先上茶'),
  meal(30, 11, 11, '窗边 2', 2, 3, 32, '10*1 11*1'),
  meal(36, 11, 12, '院子 9', 3, 4, 95, '11*1 8*3'),
  meal(37, 11, 3, '窗边 1', 2, 5, 70, '12*2', '', '客人临时有事'),
  meal(38, 11, 2, '窗边 2', 2, 4, DAY + 60, '10*2 12*1'),
  meal(39, 11, 11, '圆桌 3', 5, 4, 2 * DAY + 20, '11*3 6*4'),
  meal(40, 11, 10, '小桌 4', 2, 4, 3 * DAY, '11*1 6*1'),
  meal(41, 11, 11, '长桌 6', 8, 4, 4 * DAY + 40, '11*4 12*3 8*4'),
  meal(42, 11, 12, '院子 8', 3, 4, 5 * DAY, '10*3'),
  meal(43, 11, 2, '窗边 2', 2, 4, 6 * DAY + 10, '11*2 8*2'),
  meal(44, 18, 5, '3', 2, 0, 2, '8*2'),
  meal(50, 18, 6, '7', 1, 1, 7, '7*1 9*1', '不要葱'),
  meal(46, 18, 7, '1', 3, 2, 12, '18*2 8*3'),
  meal(47, 18, 8, '5', 2, 3, 25, '7*2'),
  meal(48, 18, 9, '2', 4, 4, 80, '18*3 9*4'),
  meal(49, 18, 5, '6', 1, 5, 55, '9*1'),
]
