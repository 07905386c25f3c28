/** The shop whose page is open: the one that was named, else one's own, else a sample. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing, orRefused } from '@/api/helpers'
import { brandApi, type StoreRecord } from '@/api/modules/brand'
import { merchantApi, type MerchantInfo } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { figureIn, textIn, textOf, withoutNulls } from '@/utils/fields'
import { inTime } from '@/utils/within'
import { brandOf } from '@/subjects/brands/brand'
import { isOpenAt, pausedLast } from '@/subjects/brands/opening-hours'
import { storeOf } from '@/subjects/brands/store'
import { shopReview } from '@/subjects/merchants/shop-review'
import { pricedProduct } from '@/subjects/products/product'
import { namesCity } from '@/subjects/walks/city-name'
import { readCompany } from '../onboarding/open-shop'
import { SAMPLE_SHOP } from './sample-data'

const GOODS_SHOWN = 8
const REVIEWS_SHOWN = 2

type Unsure = 'isOpen' | 'sales' | 'reviewCount'
type Shop = Required<Omit<MerchantInfo, Unsure>> & Pick<MerchantInfo, Unsure>
/** Of a real shop nothing is made up, least of all a phone number. */
const NOTHING_TOLD = {
  name: '',
  rating: 0,
  address: '',
  phone: '',
  businessHours: '',
  parking: '',
  reviewTags: [],
  latitude: 0,
  longitude: 0,
  isGuess: false,
}

async function readNamed(brand_id: string): Promise<MerchantInfo | undefined> {
  // Without its stores it still has a name.
  const [brand, stores] = await Promise.all([
    orMissing(brandApi.getDetail({ id: brand_id }), REFUSED.notThere),
    inTime(brandApi.getBrandStores({ brand_id })).catch(() => undefined),
  ])
  if (!brand) return undefined
  const { name, rating } = brandOf(bodyOf(brand))
  const [first] = pausedLast(extractList<StoreRecord>(stores))
  const { address, phone, hours, latitude, longitude, isGuess } = storeOf(first)
  const city = textIn(first, 'city')
  return {
    name,
    rating,
    sales: figureIn(bodyOf(brand), 'cumulative_sales', 'sales_total'),
    reviewCount: figureIn(bodyOf(brand), 'review_total'),
    address: namesCity(address, city) ? address : `${city} ${address}`,
    phone,
    businessHours: hours,
    ...(hours && { isOpen: isOpenAt(hours) }),
    latitude,
    longitude,
    isGuess,
  }
}

export function useShopFront() {
  const { record, state, open } = useRecord(async (id: string) => {
    if (id) return readNamed(id)
    // Guests look at this page too, and are not asked who they are.
    return getAccessToken() ? ((await readCompany()) as MerchantInfo) : undefined
  })
  const { record: goods, open: openGoods } = useRecord(async (brand_id: string) =>
    extractList(await orRefused(brandApi.getBrandProducts({ brand_id, per_page: GOODS_SHOWN }))).map(pricedProduct),
  )
  const { record: reviews, open: openReviews } = useRecord(async (merchant_id: string) =>
    extractList(await orRefused(merchantApi.getMerchantReviews({ ...(merchant_id && { merchant_id }), per_page: REVIEWS_SHOWN }))).map(
      shopReview,
    ),
  )
  const { record: collected, open: openCollected } = useRecord((brand_id: string) =>
    orRefused(brandApi.getBrandFavorite({ brand_id }, true)),
  )
  /** Among the member's own collections; of a sample only as long as the page. Tells what it is now. */
  const { run: collect } = useAction(async () => {
    const is_favorited = !collected.value?.is_favorited
    if (shopId.value) await brandApi[is_favorited ? 'favoriteBrand' : 'unfavoriteBrand']({ brand_id: shopId.value })
    collected.value = { is_favorited }
    return is_favorited
  })
  const shopId = ref('')
  /** Not every server numbers the member's own shop. */
  const isSample = computed(() => !shopId.value && !record.value?.name)
  const shop = computed(() => ({ ...NOTHING_TOLD, ...(isSample.value && SAMPLE_SHOP), ...withoutNulls(record.value ?? {}) }) as Shop)
  async function load(givenShop: string): Promise<void> {
    // One's own shop stays while it is read again.
    if (givenShop) shopId.value = givenShop
    const shown = open(givenShop)
    if (!givenShop) {
      await shown
      shopId.value = textOf(record.value?.brand_id, record.value?.id)
    }
    await Promise.all([
      shown,
      !isSample.value && openReviews(shopId.value),
      ...(shopId.value ? [openGoods(shopId.value), openCollected(shopId.value)] : []),
    ])
  }

  return {
    record,
    state,
    shop,
    isSample,
    shopId,
    goods,
    reviews,
    isCollected: computed(() => !!collected.value?.is_favorited),
    collect,
    load,
  }
}
