/** What staff keep in order behind the counter: the dishes of a store, the set meals of the brand, and the stores themselves. */
import { REFUSED } from '@/api/codes'
import type { staffApi } from '@/api/modules/staff'
import type { MenuItemRecord, staffOfficeApi } from '@/api/modules/staff-office'
import { isOpen, PAUSED, storeById, type Store } from '../../brands/brands'
import { comboById, comboRecord, type Combo } from '../../dining/combos'
import { restore, sellOut, type StoreDish } from '../../dining/dishes'
import { DISH_CATEGORIES } from '../../dining/menus'
import { answerOnce } from '../../eggs/requests'
import { setPaused } from '../../in-store/pauses'
import { storeNameIn } from '../../merchants/merchant-applications'
import { deskFields, mustChange, onDuty, worksIn, type Duty, type Matter } from '../staff-duty'
import { answers, defineFamily, refuse, type Call, type Database, type Input } from '../../family'
import { placeAddress } from '../../places/address-place'
import { hasWord, holds } from '../../shared/find-words'
import { fen, yuan } from '@/utils/money'

const DONE = { message: '已保存' }
const MOST_YUAN = 100_000
const MOST_PIECES = 99_999

/** Money that was typed, in whole fen; an empty field is none. */
function priceIn(input: Input, name: string, words: string): number {
  const price = input.number(name, 0)
  const whole = fen(price)
  return price >= 0 && price < MOST_YUAN && Math.abs(whole - price * 100) < 1e-6
    ? whole
    : refuse(REFUSED.badRequest, `${words}不对，请写成 38 或 38.50`)
}

function wholeIn(input: Input, name: string, words: string, [least, most]: [number, number]): number {
  const number = input.has(name) ? input.number(name) : refuse(REFUSED.badRequest, `请填写${words}`)
  return Number.isInteger(number) && number >= least && number <= most
    ? number
    : refuse(REFUSED.badRequest, `${words}要在 ${least} 到 ${most} 之间`)
}

/** Only what was sent is changed. An empty text was sent too. */
const sent = ({ body }: Call, name: string) => Object.hasOwn(body, name)

type DishRow = StoreDish & Record<'brand_id' | 'category_id' | 'sales_count', number> & Record<'name' | 'image', string>

const DISHES = `SELECT s.*, t.brand_id, d.name, d.image, d.category_id, COALESCE((SELECT x.sold FROM dish_sold x
    WHERE x.brand_id = t.brand_id AND x.dish_id = s.dish_id AND x.store_id = s.store_id), 0) AS sales_count
  FROM store_dish s JOIN store t ON t.id = s.store_id JOIN dish d ON d.id = s.dish_id`

const isOnSale = ({ status, stock }: StoreDish) => status === 1 && stock > 0

const menuItem = (dish: DishRow): MenuItemRecord => ({
  id: dish.id,
  item_name: dish.name,
  item_image: dish.image,
  status: dish.status,
  status_text: !dish.status ? '已下架' : dish.stock ? '在售' : '已售罄',
  category_name: DISH_CATEGORIES.find(({ id }) => id === dish.category_id)?.category_name,
  stock_text: dish.stock ? `还剩 ${dish.stock} 份` : '没有了',
  stock: dish.stock,
  price: yuan(dish.price),
  member_price: yuan(dish.member_price),
  sales_count: dish.sales_count,
})

/** A menu is always that of one store. */
function menu(call: Call) {
  const { db, input } = call
  const duty = onDuty(call, 'staff.menu.view')
  const storeId = duty.storeId || (duty.stores[0]?.id ?? 0)
  const all = db.all<DishRow>(`${DISHES} WHERE s.store_id = :storeId ORDER BY d.category_id DESC, s.id`, {
    storeId,
  })
  const category = input.integer('category_id', 0, 0)
  const status = input.oneOf('status', ['', '1', '0'], '')
  const keyword = input.text('keyword', '', 50)
  return {
    list: all
      .filter(
        (dish) =>
          [0, dish.category_id].includes(category) && (!status || isOnSale(dish) === (status === '1')) && hasWord(keyword, dish.name),
      )
      .map(menuItem),
    categories: DISH_CATEGORIES.filter(({ id }) => all.some(({ category_id }) => category_id === id)),
    ...deskFields({ ...duty, storeId }, 'dishes'),
  }
}

function editDish(call: Call, dish: DishRow): void {
  const { db, input } = call
  const price = sent(call, 'price') ? priceIn(input, 'price', '现金价') : dish.price
  // Empty: members pay what everybody pays.
  const member_price = sent(call, 'member_price') ? priceIn(input, 'member_price', '会员价') : dish.member_price
  if (!price) refuse(REFUSED.badRequest, '现金价要大于 0')
  if (member_price > price) refuse(REFUSED.badRequest, '会员价不能高于现金价')
  // The page says how many it knew of: guests may have ordered since. A dish that is sold out stays so while only its price changes.
  const change = sent(call, 'stock') ? wholeIn(input, 'stock', '库存', [0, MOST_PIECES]) - input.integer('stock_was', dish.stock) : 0
  db.update('store_dish', dish.id, { price, member_price, ...(change && { stock: Math.max(0, dish.stock + change), stock_before: 0 }) })
}

const storeStatus = (store: Store, now: number) => (store.is_paused ? PAUSED : isOpen(store, now) ? '营业中' : '休息中')

const storeRow = (store: Store, now: number) => ({
  id: store.id,
  name: store.name,
  address: store.address,
  status: Number(!store.is_paused),
  status_text: storeStatus(store, now),
  business_hours: `${store.opens}-${store.closes}`,
  contact_phone: store.phone,
  phone_hotline: store.phone_hotline,
  delivery_enabled: store.delivery_enabled,
  queue_enabled: store.queue_enabled,
  reservation_enabled: store.reservation_enabled,
  navigation_url: store.navigation_url,
  delivery_fee: yuan(store.delivery_fee),
  delivery_min_amount: yuan(store.delivery_min_amount),
})

const HOURS = /^((?:[01]?\d|2[0-3]):[0-5]\d)\s*[-~～–—至到]\s*((?:[01]?\d|2[0-3]):[0-5]\d|24:00)$/
const PHONE = /^[+\d][\d\s-]{4,19}$/
/** Members open it: nothing but a page of the web. */
const WEB_PAGE = /^https?:\/\/[^\s/]+\.[^\s]+$/i

/** A store that is called after its district takes the name of the new one. */
function moveTo(db: Database, store: Store, address: string) {
  const place = placeAddress(db, { ...store, address })
  const [from, to] = [store, place].map(({ district, city }) => storeNameIn(district || city))
  return { ...place, name: store.name === from ? to! : store.name }
}

function editStore(call: Call, store: Store): void {
  const { db, input } = call
  const fields: Record<string, string | number> = {}
  const text = (name: string, most: number, form?: RegExp, problem = '') => {
    const words = input.text(name, '', most)
    return words && form && !form.test(words) ? refuse(REFUSED.badRequest, problem) : words
  }
  if (sent(call, 'contact_phone')) fields.phone = text('contact_phone', 20, PHONE, '联系电话不对，检查一下')
  if (sent(call, 'phone_hotline')) fields.phone_hotline = text('phone_hotline', 20, PHONE, '客服电话不对，检查一下')
  if (sent(call, 'business_hours')) {
    // Chinese keyboards write a wide colon, which looks like the one that is asked for.
    const [, opens, closes] =
      HOURS.exec(text('business_hours', 100).replaceAll('：', ':')) ?? refuse(REFUSED.badRequest, '营业时间请写成 09:00-22:00')
    if (opens!.padStart(5, '0') === closes!.padStart(5, '0')) refuse(REFUSED.badRequest, '开门和关门的时间不能一样')
    Object.assign(fields, { opens: opens!.padStart(5, '0'), closes: closes!.padStart(5, '0') })
  }
  if (sent(call, 'address')) {
    const address = text('address', 200)
    // What stands there already was found when it was typed, or on the map.
    if (address !== store.address) Object.assign(fields, address ? moveTo(db, store, address) : { address })
  }
  if (sent(call, 'navigation_url')) fields.navigation_url = text('navigation_url', 500, WEB_PAGE, '导航链接要以 http:// 或 https:// 开头')
  if (sent(call, 'delivery_fee')) fields.delivery_fee = priceIn(input, 'delivery_fee', '配送费')
  if (sent(call, 'delivery_min_amount')) fields.delivery_min_amount = priceIn(input, 'delivery_min_amount', '起送金额')
  if (Object.keys(fields).length) db.update('store', store.id, fields)
}

function editCombo(call: Call, combo: Combo): void {
  const { db, input } = call
  db.update('combo', combo.id, {
    combo_price: sent(call, 'combo_price') ? priceIn(input, 'combo_price', '套餐售价') : combo.combo_price,
    original_price: sent(call, 'original_price') ? priceIn(input, 'original_price', '原价') : combo.original_price,
    people_count: sent(call, 'people_count') ? wholeIn(input, 'people_count', '适用人数', [0, 99]) : combo.people_count,
  })
}

type Act<Row> = (call: Call, row: Row) => void
const flip =
  (table: string, field: string): Act<{ id: number }> =>
  ({ db, input }, { id }) =>
    // The page names the state that it showed: of two who switch the same thing off, the second changes nothing.
    void db.run(`UPDATE ${table} SET ${field} = 1 - ${field} WHERE id = :id AND :was IN (-1, ${field})`, {
      id,
      was: input.integer('was', -1, -1, 1),
    })

/** Who may change it is asked before it is read; what belongs to another store or brand is answered like what doesn't exist. */
const change =
  <Row extends { brand_id: number }>(
    [permission, matter]: [permission: string, matter: Matter],
    find: (db: Database, id: number) => Row & { store_id: number },
    missing: string,
    acts: Record<string, Act<Row>>,
  ) =>
  (call: Call) => {
    const { db, input } = call
    const duty: Duty = onDuty(call, permission)
    mustChange(duty, matter)
    const act = input.pick('action', acts) ?? refuse(REFUSED.badRequest, '没有这个操作')
    const run = () => {
      const row = find(db, input.id())
      if (!worksIn(duty, row)) refuse(REFUSED.notThere, missing)
      act(call, row)
      return DONE
    }
    // A switch turned twice the same way changes nothing more; what was typed may count on from what was there.
    return act === acts.quick_edit ? answerOnce(call, run) : db.transaction(run)
  }

export default defineFamily({
  spoken: { '/staff/brand/menu-items': 'category_name stock_text' },
  routes: {
    'GET /staff/brand/menu-items': answers<typeof staffOfficeApi.getMenuItems>(menu),
    'POST /staff/brand/menu-items/:id/action': answers<typeof staffApi.actOnMenuItem>(
      change(
        ['staff.menu.view', 'dishes'],
        (db, id) => db.one<DishRow>(`${DISHES} WHERE s.id = :id`, { id }) ?? refuse(REFUSED.notThere, '没有找到这道菜'),
        '没有找到这道菜',
        {
          sold_out: ({ db }, dish) => sellOut(db, dish),
          restore: ({ db }, dish) => restore(db, dish),
          toggle: flip('store_dish', 'status'),
          quick_edit: editDish,
        },
      ),
    ),
    'GET /staff/brand/stores': answers<typeof staffOfficeApi.getStores>((call) => {
      const duty = onDuty(call, 'staff.stores.view')
      return { ...deskFields(duty, 'stores'), list: duty.stores.map((store) => storeRow(store, call.now)) }
    }),
    'POST /staff/brand/stores/:id/action': answers<typeof staffApi.actOnStore>(
      change(['staff.stores.view', 'stores'], (db, id) => ({ ...storeById(db, id), store_id: id }), '门店不存在', {
        toggle_delivery: flip('store', 'delivery_enabled'),
        toggle_queue: flip('store', 'queue_enabled'),
        toggle_reservation: flip('store', 'reservation_enabled'),
        close: ({ db, now }, { id }) => setPaused(db, id, true, now),
        open: ({ db, now }, { id }) => setPaused(db, id, false, now),
        quick_edit: editStore,
      }),
    ),
    'GET /staff/brand/combos': answers<typeof staffOfficeApi.getCombos>((call) => {
      const { db, input } = call
      const duty = onDuty(call, 'staff.combos.view')
      const rows = db.all<Combo>(
        `SELECT * FROM combo WHERE brand_id = :brandId AND :status IN (-1, status) AND ${holds('name')} ORDER BY id`,
        { brandId: duty.brand.id, status: input.integer('status', -1, -1, 1), keyword: input.text('keyword', '', 50) },
      )
      return { ...deskFields(duty, 'combos'), list: rows.map((combo) => comboRecord(db, combo)) }
    }),
    'POST /staff/brand/combos/:id/action': answers<typeof staffApi.actOnCombo>(
      // Set meals are the whole brand's.
      change(['staff.combos.view', 'combos'], (db, id) => ({ ...comboById(db, id), store_id: 0 }), '套餐不存在', {
        toggle: flip('combo', 'status'),
        quick_edit: editCombo,
      }),
    ),
  },
})
