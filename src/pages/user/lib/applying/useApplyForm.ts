/** Applying to an announcement: filled in from the member's cards and profile as far as nothing was typed. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orRefused, orSaidMissing } from '@/api/helpers'
import { announcementApi, type AnnouncementDetail } from '@/api/modules/daren-announcement'
import { darenCardApi, type DarenCard } from '@/api/modules/daren-card'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { normalizeAnnouncement } from '@/components/announcement/record'
import { useAction } from '@/composables/useAction'
import { useFreshness } from '@/composables/useFreshness'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { creatorCardOf, type CreatorCard } from '@/subjects/creators/creator-card'
import { showToast } from '@/utils/dialog'
import { numberOf, textOf } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage } from '@/utils/navigation'
import { orderAddress } from '@/subjects/orders/order-address'
import { isCallbackPhone } from '@/utils/phone'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'
import { platformName } from './platforms'

const say = textsOf('announcementApplyPage')
export const LONGEST_BIO = 500
export const LONGEST_REMARK = 300
const PATIENCE_MS = 6000
const ADD_CARD = '/pages/daren/daren-card/add'

const platformOf = ({ platform_name, platform }: CreatorCard) => platformName(platform, platform_name)
export const cardLabel = (card: CreatorCard) => `${platformOf(card) || say('otherPlatform')} · ${card.nickname || say('noNickname')}`

const introductionOf = (card: CreatorCard): string =>
  card.bio ||
  card.description ||
  [platformOf(card), card.nickname, card.fans_count && say('fans', { n: card.fans_count }), card.card_url].filter(Boolean).join(' · ')

export function useApplyForm() {
  const id = ref(0)
  const {
    record: knownRecord,
    state,
    open: read,
    reload,
  } = useRecord(
    async (wantedId: number): Promise<AnnouncementDetail | undefined> => {
      const answer = await orSaidMissing(announcementApi.getDetail(wantedId).then(bodyOf), REFUSED.notThere)
      // An empty answer doesn't say that it is gone.
      return answer?.id ? (answer as AnnouncementDetail) : answer && knownRecord.value
    },
    { failure: '加载通告信息失败:' },
  )
  const record = computed<Partial<AnnouncementDetail>>(() => knownRecord.value ?? {})
  /** Whoever came this far can apply, also where the announcement does not load once more. The form stays during another try. */
  const isReady = computed<boolean>((before) => ['ready', 'error'].includes(state.value) || (!!before && state.value === 'loading'))
  const asks = computed(() => ({ show_wechat: true, show_platform: true, show_address: false, ...record.value.form_fields }))
  /** An announcement that did not load may send a sample: the address can be typed then, but need not. */
  const takesAddress = computed(() => asks.value.show_address || !knownRecord.value)
  const form = reactive({ name: '', phone: '', wechat: '', platform: '', bio: '', remark: '', address: '' })
  const cards = shallowRef<CreatorCard[]>([])
  const cardId = ref(0)
  /** Chosen by hand, and not by us. */
  let isPicked = false
  const isReading = ref(false)
  /** Whoever has a card must not be told to add one. */
  const hasFailed = ref(false)
  const { later, leave } = usePageTimers()
  const once = requestKeys()
  const keptForm = useKeptForm()
  /** It begins with what the card says, once that is there. */
  const keptBio = useKeptForm()

  const card = computed(() => cards.value.find((each) => each.id === cardId.value))

  async function open(query: string | undefined): Promise<void> {
    id.value = Number.parseInt(query ?? '', 10) || 0
    if (!id.value) {
      showToast(t('common.openFromList'))
      return void later(800, goBack)
    }
    keptForm.keep(`announcement_${id.value}`, form, 'wechat', 'remark')
    await Promise.all([read(id.value), prefill()])
    await findAddress()
  }

  /** Samples go to the member's usual address, unless another one is typed. */
  async function findAddress(): Promise<void> {
    if (!asks.value.show_address || form.address) return
    const usual = bodyOf(await userApi.getDefaultAddress().catch(() => undefined)) as AddressRecord
    form.address ||= usual.id ? orderAddress(usual).fullAddress : ''
  }

  /** `force` writes over what stands there: for a card that the member picked. */
  function useCard(card: CreatorCard | undefined, force = false): void {
    if (!card) return
    cardId.value = card.id
    if (card.platform && (force || !form.platform)) form.platform = card.platform
    if (card.nickname && (force || !form.name)) form.name = card.nickname
    if (force || !form.bio) form.bio = introductionOf(card).slice(0, LONGEST_BIO)
  }

  async function prefill(): Promise<void> {
    if (!id.value) return
    isReading.value = true
    freshness.loading()
    const [profile, security, list] = await Promise.allSettled([
      userApi.getUserInfo(),
      userApi.getSecurityInfo(),
      // Whom the server refuses a list has no card yet: another try would bring none.
      orRefused(darenCardApi.listDarenCards()),
    ])
    if (profile.status === 'fulfilled') form.name ||= textOf(bodyOf(profile.value).nickname)
    if (security.status === 'fulfilled') form.phone ||= textOf(bodyOf(security.value).phone_full)
    hasFailed.value = list.status === 'rejected' && !cards.value.length
    if (list.status === 'fulfilled') {
      if (list.value) cards.value = extractList<DarenCard>(list.value).map(creatorCardOf)
      const picked = isPicked ? card.value : undefined
      cardId.value = 0
      // Whoever began to write before the cards were there goes on with their own words, not with those of last time.
      const typed = form.bio
      form.bio = ''
      useCard(picked ?? cards.value.find((card) => card.is_default) ?? cards.value[0])
      keepBio()
      form.bio = typed || form.bio
    }
    isReading.value = false
  }
  const freshness = useFreshness(
    () => prefill().then(findAddress),
    () => {
      keptBio.forget()
      Object.assign(form, { name: '', phone: '', wechat: '', platform: '', bio: '', remark: '', address: '' })
      cards.value = []
      isPicked = false
    },
  )

  const keepBio = () => keptBio.keep(`announcement_bio_${id.value}`, form, 'bio')

  function pick(chosen: CreatorCard): void {
    isPicked = true
    useCard(chosen, true)
    // Nobody has typed what this card says: next time it must not stand beneath another one.
    keptBio.forget()
    keepBio()
  }
  const addCard = () => openPage(ADD_CARD)
  /** Whoever logged in for this page has not read it on the page before. */
  const closed = computed(() => {
    if (!knownRecord.value) return ''
    const { apply_status, block_reason, budget_status, budget_status_text } = knownRecord.value
    if (numberOf(apply_status)) return say('already')
    if (block_reason) return block_reason
    return numberOf(budget_status) ? budget_status_text || say('closed') : normalizeAnnouncement(knownRecord.value).statusLabel
  })
  /** Said before anybody fills in the form, not when it is sent. */
  const unfit = computed(() => {
    const fans = card.value?.fans_count
    if (closed.value || fans === undefined) return closed.value
    const [least, most] = [numberOf(record.value.min_fans), numberOf(record.value.max_fans)]
    if (fans < least) return say('tooFewFans', { fans, least })
    return most && fans > most ? say('tooManyFans', { fans, most }) : ''
  })

  /** The first thing that is missing. */
  function problem(): TextKeys['announcementApplyPage'] | '' {
    const problems: [isMissing: boolean, key: TextKeys['announcementApplyPage']][] = [
      [!form.name.trim(), 'errName'],
      [!isCallbackPhone(form.phone.trim()), 'errPhone'],
      [asks.value.show_platform && !form.platform, 'errPlatform'],
      [asks.value.show_address && !form.address.trim(), 'errAddress'],
    ]
    return problems.find(([isMissing]) => isMissing)?.[1] ?? ''
  }

  const { busy, run: submit } = useAction(async () => {
    // How many followers a card has, the server knows best.
    if (closed.value) return showToast(closed.value)
    const card_id = cardId.value || numberOf(record.value.card_id)
    // The cards may still be on their way.
    if (!card_id && (isReading.value || hasFailed.value)) return prefill()
    if (!card_id) {
      showToast(say('errCard'))
      return void later(500, addCard)
    }
    const wrong = problem()
    if (wrong) return showToast(say(wrong))
    const { address, ...about } = form
    const apply_message = JSON.stringify({ ...about, ...(takesAddress.value && { address: address.trim() }) })
    try {
      const answer = await announcementApi.apply(once({ announcement_id: id.value, card_id, apply_message }))
      // Some servers say nothing more: the announcement knows whether the member has applied.
      if (!answer) await within(PATIENCE_MS, reload())
      if (!answer && !numberOf(record.value.apply_status)) return showToast(say('submitFail'))
    } catch (error) {
      logger.warn('报名失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('networkError')))
      // The last place may be taken, or an earlier try has worked: the page says so then.
      if (isRefusal(error)) void reload()
      return
    }
    keptForm.forget()
    keptBio.forget()
    showToast(say('submitSuccess'), { done: true })
    await leave(goBack, 1500)
  })

  return {
    id,
    open,
    record,
    state,
    isReady,
    unfit,
    reload: () => reload().then(findAddress),
    asks,
    takesAddress,
    form,
    cards,
    card,
    isReading,
    hasFailed,
    prefill,
    pick,
    addCard,
    busy,
    submit,
  }
}
