/** A memory game for prizes: the server knows the deal and judges. Without it there is a deck to practise with. */
import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { onNewDay } from '@/composables/useNews'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken, getOwnId } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { shuffleList } from '@/game-kit/icons'
import { t } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { dayText } from '@/utils/server-time'
import { within } from '@/utils/within'

export interface FlipCardItem {
  id: number | string
  icon: string
  flipped: boolean
  matched: boolean
}

const PRACTICE_FACES = ['🎁', '🪙', '💎', '⭐', '🎯', '🏆']
const USUAL_CHANCES = 10
const [SEEN_MS, TOLD_MS] = [800, 1500]
/** So long members wait for a deal. */
const PATIENCE_MS = 6000

const verdictOf = (isMatch: boolean) => t(isMatch ? 'flipCardPage.matchSuccess' : 'flipCardPage.noMatch')

export function useFlipCard() {
  const { later } = usePageTimers()
  const isLoading = ref(true)
  const chances = ref(USUAL_CHANCES)
  const cards = ref<FlipCardItem[]>([])
  /** Why nothing can be won: nobody is logged in, or the server did not deal. */
  const practice = ref<'' | 'guest' | 'offline'>('')
  const verdict = ref('')
  const isJudging = ref(false)
  let keys: string[] = []
  let selection: number[] = []
  /** Steps that wait belong to the deck on which they began. */
  let deck = 0
  let once = requestKeys()

  const layOut = (faces: { id: number | string; icon: string }[]) => {
    deck++
    cards.value = faces.map(({ id, icon }) => ({ id, icon, flipped: false, matched: false }))
    selection = []
    isJudging.value = false
    verdict.value = ''
  }

  function practise(why: 'guest' | 'offline'): void {
    practice.value = why
    chances.value = USUAL_CHANCES
    layOut(shuffleList([...PRACTICE_FACES, ...PRACTICE_FACES]).map((icon, id) => ({ id, icon })))
  }

  /** Cards that come late count all the same, unless others were asked for, or the member has left. Answers whether any came. */
  let deals = 0
  async function layDeal(current: number): Promise<boolean> {
    const dealt = bodyOf(await gameApi.startFlipCard())
    if (current !== deals || !dealt.cards) return false
    practice.value = ''
    chances.value = dealt.chances ?? USUAL_CHANCES
    keys = dealt.cards.map(({ pair_key }) => pair_key)
    layOut(dealt.cards)
    return true
  }
  let player = 0
  let dealtOn = ''
  const { busy: dealing, run: deal } = useAction(async () => {
    deals++
    player = getOwnId()
    dealtOn = dayText()
    const isMember = !!getAccessToken()
    const isDealt = isMember && (await within(PATIENCE_MS, layDeal(deals)))
    isLoading.value = false
    if (!isDealt) practise(isMember ? 'offline' : 'guest')
  })
  onLoad(() => deal())
  // A new day has new tries.
  const dealForToday = () => void (dealtOn && dealtOn !== dayText() && deal())
  onShow(dealForToday)
  // Whoever plays as it begins keeps what they have found, and goes on with the new tries.
  const isPlaying = () => chances.value > 0 && cards.value.some(({ flipped }) => flipped) && !cards.value.every(({ matched }) => matched)
  onNewDay(() => isPlaying() || dealForToday())
  // A session that is merely renewed takes no found pair away.
  onSessionChanged(() => void (player !== getOwnId() && deal()))

  const onThisDeck = (delay: number, step: () => void) => {
    const current = deck
    later(delay, () => current === deck && step())
  }
  const turnBack = (pair: number[]) => {
    for (const i of pair) cards.value[i]!.flipped = false
    isJudging.value = false
  }

  function judged(pair: number[], isMatch: boolean, words: string): void {
    verdict.value = words
    if (!isMatch) {
      onThisDeck(SEEN_MS, () => {
        turnBack(pair)
        verdict.value = ''
      })
      return
    }
    for (const i of pair) cards.value[i]!.matched = true
    isJudging.value = false
    onThisDeck(TOLD_MS, () => {
      if (verdict.value === words) verdict.value = ''
    })
    if (cards.value.every(({ matched }) => matched)) showToast(t('flipCardPage.allMatched'), { done: true })
  }

  async function judge(first: number, second: number): Promise<void> {
    const pair = [first, second]
    isJudging.value = true
    const judgeHere = () => {
      chances.value--
      const isMatch = cards.value[first]!.icon === cards.value[second]!.icon
      judged(pair, isMatch, verdictOf(isMatch))
    }
    if (practice.value) return judgeHere()
    const current = deck
    try {
      const answer = bodyOf(await gameApi.flipCard(once({ card_index: second, selected_indices: [first], pair_keys: keys })))
      once = requestKeys()
      if (current !== deck) return
      if (answer.is_match === undefined) return judgeHere()
      chances.value = answer.chances ?? chances.value - 1
      judged(pair, answer.is_match, answer.result_text || verdictOf(answer.is_match))
    } catch {
      // The request client has told why. What nobody judged costs nothing.
      if (current === deck) onThisDeck(SEEN_MS, () => turnBack(pair))
    }
  }

  function turn(i: number): void {
    const card = cards.value[i]!
    if (card.flipped || card.matched || isJudging.value || dealing.value) return
    if (chances.value <= 0) return showToast(t('flipCardPage.noChances'))
    card.flipped = true
    selection.push(i)
    if (selection.length < 2) return
    const [first, second] = selection as [number, number]
    selection = []
    void judge(first, second)
  }

  const line = computed(() => t(practice.value ? 'flipCardPage.practiceLeft' : 'flipCardPage.chancesLeft', { n: chances.value }))
  return { isLoading, line, cards, practice, verdict, dealing, deal, turn }
}
