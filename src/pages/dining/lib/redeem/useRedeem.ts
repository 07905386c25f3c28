/** Spending gold eggs at a restaurant: the balance, what it buys, and exchanging a dish for a code. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing, storeIn } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type StoreRecord } from '@/api/modules/brand'
import { brandComboApi } from '@/api/modules/brand-combo'
import { diningApi } from '@/api/modules/dining'
import { squareApi } from '@/api/modules/square'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { useRecord } from '@/composables/useRecord'
import { availabilityParams } from '@/stores/city/availability'
import { missingEggs } from '@/subjects/eggs/missing'
import { confirmDialog, noticeDialog, pickDialog, showToast } from '@/utils/dialog'
import { countIn, numberIn, numberOf, presentIn, recordOf, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t, textsOf } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { openPage, pageUrl } from '@/utils/navigation'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import { benefitsIn, combosIn, dishesIn, goodsIn, type Offer, type OfferKind } from './offers'

const say = textsOf('diningRedeem')

/** The host's sheet takes no more. */
const MOST_CHOICES = 6

export function useRedeem() {
  const ids = ref({ brandId: 0, homepageId: 0, storeId: 0 })
  const balance = useRecord(
    async () => ({
      eggs: numberOf(
        presentIn(
          bodyOf(await diningApi.getBalance(ids.value.brandId ? { brand_id: ids.value.brandId } : {})),
          'available_integral',
          'balance',
          'integral',
        ),
      ),
    }),
    { failure: '[diningRedeem] balance 失败' },
  )
  /** Unknown until it has loaded: nobody is told before that they have too few. */
  const eggs = computed(() => balance.record.value?.eggs)
  const tellBalance = useBalance((now) => {
    if (balance.record.value) balance.record.value = { eggs: now }
  })

  async function findHomepage(): Promise<number> {
    const { homepageId, storeId, brandId } = ids.value
    if (homepageId > 0 || storeId <= 0) return homepageId || brandId
    const store = storeIn<StoreRecord>(await squareApi.getSquareStore(storeId, {}, true).catch(() => undefined))
    const found = store ? countIn(store, 'homepage_id', 'brand_id') : 0
    if (found > 0) ids.value.homepageId = found
    return found || brandId
  }
  const merchantId = ref(0)
  const home = useRecord(async () => {
    const id = await findHomepage()
    const answer = id ? await orMissing(brandApi.getBrandHomeDining(id), REFUSED.notThere) : undefined
    const body: Foreign<BrandHomeRecord> = bodyOf(answer)
    const brand = recordOf(body.brand)
    merchantId.value = numberIn(brand, 'merchant_id') || merchantId.value
    return {
      name: textIn(brand, 'name'),
      items: benefitsIn(rowsOf(presentIn(brand, 'redeem_products') ?? body.redeem_products)),
    }
  })
  const combos = useRecord(async () => ({
    items: combosIn(extractList(await brandComboApi.getCombos({ brand_id: ids.value.brandId, page: 1, limit: 20 }))),
  }))
  const goods = useRecord(async () => ({
    items: goodsIn(extractList(await brandApi.getBrandProducts({ brand_id: ids.value.brandId, page: 1, page_size: 20 }))),
  }))
  const dishes = useRecord(async () => {
    const ofMerchant = merchantId.value > 0 && { merchant_id: merchantId.value }
    const query = { ...(await availabilityParams('nearby')), ...ofMerchant, limit: 30 }
    return { items: dishesIn(extractList(await diningApi.getDishesForEggs(query))) }
  })

  async function open(query: Record<string, string | undefined>): Promise<void> {
    const number = (...values: (string | undefined)[]) => numberOf(...values)
    ids.value = {
      brandId: number(query.brand_id, query.id),
      homepageId: number(query.homepage_id, query.id),
      storeId: number(query.store_id),
    }
    // Only the restaurant's home tells whose dishes they are.
    await Promise.all([balance.open(), home.open().then(() => dishes.open()), combos.open(), goods.open()])
  }

  const lists = { benefit: home, group: combos, goods, menu: dishes }
  const itemsOf = (kind: OfferKind): Offer[] => lists[kind].record.value?.items ?? []
  const isEnough = ({ points }: Offer) => !missingEggs(points, eggs.value)
  const needsEggs = (kind: OfferKind) => kind === 'menu' || kind === 'benefit'

  let once = requestKeys()
  /** Which of the shops that have it; undefined where the member thinks better of it. */
  async function atShop(dish: Offer): Promise<Offer | undefined> {
    const places = (dish.places ?? []).slice(0, MOST_CHOICES)
    if (places.length < 2) return dish
    const picked = await pickDialog(places.map(({ storeName = '' }) => storeName))
    return picked === undefined ? undefined : { ...dish, ...places[picked] }
  }

  async function exchangeDish(wantedOffer: Offer): Promise<void> {
    const dish = await atShop(wantedOffer)
    if (!dish) return
    const isSure = await confirmDialog({
      title: say('dishTitle'),
      // The code works in this one shop, which may not be where the guest sits.
      note: [
        dish.storeName && say('doneStore', { store: dish.storeName }),
        say('dishContent', { n: formatCount(dish.points), name: dish.name }),
      ]
        .filter(Boolean)
        .join('\n'),
      yes: say('exchange'),
      no: t('common.cancel'),
    })
    if (!isSure) return
    const order = bodyOf(
      await diningApi.exchangeDish({
        ...once({ menu_item_id: dish.id, quantity: 1 }),
        use_points: dish.points,
        ...(await availabilityParams('nearby')),
      }),
    )
    // The same may be wanted once more.
    once = requestKeys()
    // Spent, also where the new balance does not load.
    if (eggs.value !== undefined) balance.record.value = { eggs: Math.max(0, eggs.value - dish.points) }
    void balance.reload().then(() => eggs.value !== undefined && tellBalance(eggs.value))
    void dishes.reload()
    await noticeDialog({
      title: say('dishDone'),
      note: [
        say('doneCode', { code: order.verify_code || '--' }),
        say('doneStore', { store: order.store_name || dish.storeName || '' }),
        say('doneUntil', { day: textOf(order.valid_until).slice(0, 10) }),
      ].join('\n'),
    })
  }

  const missing = () => ({ missing: say('soonTip') })
  const openProduct = ({ id, source = 'integral' }: Offer) => openPage(pageUrl('/pages/exchange/detail', { id, source }), missing())

  const { busy, run: take } = useAction(
    async (offer: Offer, kind: OfferKind) => {
      if (kind === 'group') return openPage(pageUrl('/pages/dining/combo/index', { id: offer.id, brand_id: ids.value.brandId }), missing())
      if (kind === 'goods') return openProduct(offer)
      if (!isEnough(offer)) return showToast(say('notEnough'))
      if (kind === 'menu') return exchangeDish(offer)
      const isSure = await confirmDialog({
        title: say('confirmTitle'),
        note: say('confirmContent', {
          n: formatCount(offer.points),
          cash: offer.cash > 0 ? ` + ${yuanText(offer.cash)}` : '',
          name: offer.name,
        }),
        yes: say('exchange'),
        no: t('common.cancel'),
      })
      if (isSure) await openProduct({ ...offer, source: 'integral' })
    },
    // A dish may be gone by now, or cost more. Where its answer got lost, it may be the member who has it, and asks once more.
    { unsaid: 'diningRedeem.failed', reread: () => isUnanswered() || dishes.reload() },
  )

  const openCoupons = () => openPage('/pages/exchange/coupon/my-coupons', missing())
  const openPoints = () => openPage(pageUrl('/pages/dining/points/index', { brand_id: ids.value.brandId }), { missing: '' })

  return {
    eggs,
    brandName: computed(() => home.record.value?.name ?? ''),
    lists,
    itemsOf,
    isEnough,
    needsEggs,
    open,
    take,
    busy,
    openCoupons,
    openPoints,
  }
}
