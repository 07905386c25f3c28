/** The page behind a brand's code, and following the brand there. */
import { computed, ref, watch } from 'vue'
import { scanApi } from '@/api/modules/scan'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { tellFollow } from '@/subjects/community/follows'
import { textsOf } from '@/utils/i18n'
import { askServer, mayAct } from './act'
import { activitiesIn, brandIn, productsIn, tasksIn } from './records'
import { useLanding } from './useLanding'

const say = textsOf('scanBrand')

export function useScannedBrand() {
  const landing = useLanding('brand', scanApi.getBrand, {
    log: '加载品牌数据失败:',
    refused: 'scanPage.loadFailed',
    failed: 'scanPage.loadFailed',
  })
  // Empty until the landing has found an id.
  const brandId = computed(() => landing.ids.value[0] ?? '')
  // Stays empty as long as the answer holds no brand, even if it brings lists; the page needs the
  // brand to stand on.
  const page = computed(() => {
    const { brand, activities, products, tasks } = landing.data.value ?? {}
    return brand && { brand: brandIn(brand), activities: activitiesIn(activities), products: productsIn(products), tasks: tasksIn(tasks) }
  })

  const isFollowing = ref(false)
  // An answer that does not say whether the brand is followed leaves the flag as it was. After a
  // follow, a reload without that field therefore still shows true.
  watch(page, (loaded) => {
    isFollowing.value = !!(loaded?.brand.isFollowing ?? isFollowing.value)
  })

  /** There is no way back here: that is what the brand's own page is for. */
  const { run: follow } = useAction(async () => {
    // This comes before the check for an earlier follow, because isFollowing says little until it
    // is known who is asking.
    if (!(await mayAct(say('followLogin')))) return
    if (isFollowing.value) return showToast(say('followedBefore'))
    const words = { busy: say('followBusy'), refused: say('followFailed'), log: '关注失败:' }
    if (!(await askServer(() => scanApi.followBrand(brandId.value), words))) return
    // Reached only once the server has agreed, so neither this page nor the listeners of
    // tellFollow hear of a follow that failed.
    isFollowing.value = true
    tellFollow(`brand ${brandId.value}`, true)
    showToast(say('followDone'), { done: true })
  })

  return { ...landing, brandId, page, isFollowing, follow }
}
