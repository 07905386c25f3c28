/** A card for the member's animal, which follows from the birthday. The server draws it. */
import { computed, ref, shallowRef } from 'vue'
import { gameApi, type ZodiacDraw } from '@/api/modules/game'
import { readTold, useReading, wait } from '@/components/game/fortune/useReading'
import { captureProfileBirthday, getProfileBirthday, isBirthdayNoted } from '@/composables/profile-birthday'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { showToast } from '@/utils/dialog'
import { isPlainObject, textIn } from '@/utils/fields'
import { zodiacFromBirthday } from '@/game-kit/birthday/zodiac'
import { readSave, writeSave } from '@/game-kit/save'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr } from '@/utils/request'
import { drawRecord, sampleRecords, ZODIAC_SIGNS, type DrawRecord } from './signs'

const KEPT_KEY = 'zodiac_tarot_kept_v1'
/**
 * How long the old card has to go down before the next one is drawn.
 */
const REDRAW_MS = 300

/**
 * The animal and card names are kept as the server writes them, not translated.
 */
export interface KeptCard {
  zodiac: string
  card: string
  orientation: string
}
/**
 * What is stored is checked before use: without a card name it counts as nothing kept.
 */
const readKept = (): KeptCard | undefined =>
  readSave(KEPT_KEY, ({ kept: storedCard }) =>
    isPlainObject(storedCard) && textIn(storedCard, 'card')
      ? { zodiac: textIn(storedCard, 'zodiac'), card: textIn(storedCard, 'card'), orientation: textIn(storedCard, 'orientation') }
      : undefined,
  )

/**
 * The birthday gives the animal, the animal the draw, and a drawn card settles the round and
 * reloads the records. Keeping a card is apart from this and stays on the device.
 */
export function useZodiacTarot() {
  const say = textsOf('zodiacTarotPage')
  const { isDrawing, begin, settle, handleGameStartError } = useReading('zodiac_tarot')
  const birthday = ref('')
  const card = shallowRef<ZodiacDraw>()
  const records = shallowRef<DrawRecord[]>(sampleRecords())
  // True while the records are samples; it turns false with the first real list and does not go
  // back.
  const isExample = ref(true)
  const keptCard = shallowRef(readKept())

  // Undefined as long as the birthday yields none of the twelve names, and then neither drawing
  // nor keeping does anything.
  const zodiac = computed(() => ZODIAC_SIGNS.find(({ name }) => name === zodiacFromBirthday(birthday.value)))
  // Compares card and animal but not the orientation, so the same card the other way up counts as
  // kept.
  const isKept = computed(
    () => !!card.value && keptCard.value?.card === card.value.card.name && keptCard.value.zodiac === zodiac.value?.name,
  )

  async function loadZodiacRecords() {
    try {
      const list = await readTold({ game_type: 'zodiac_tarot', page: 1, pageSize: 10 })
      // A member without draws goes on seeing what was there, at first the samples.
      if (!list?.length) return
      records.value = list.map((record) => drawRecord(record as Parameters<typeof drawRecord>[0]))
      isExample.value = false
    } catch (error) {
      // Only logged: the records are an extra, and the rows on the page stay.
      logger.error('加载抽签记录失败', error)
    }
  }
  useRefreshOnShow(loadZodiacRecords)

  function applyZodiacBirthday(day: string, isSilent = false) {
    birthday.value = day
    // The card was drawn for the former animal, so it goes with the old birthday.
    card.value = undefined
    void captureProfileBirthday(day, 'zodiac_tarot').then((profile) => {
      // Says so only if this day was really noted, and not when the page fills it in by itself.
      if (!isSilent && isBirthdayNoted(profile, day)) showToast(say('zodiacRecorded'))
    })
  }
  // A birthday known already is applied at once, without a message.
  const knownBirthday = getProfileBirthday()
  if (knownBirthday) applyZodiacBirthday(knownBirthday, true)

  async function draw(sign: string) {
    try {
      const answer = await gameApi.drawZodiacTarot({ zodiac: sign })
      // An answer without a card name is treated like a failed request and handled below.
      if (!answer?.card?.name) throw new Error(say('drawFailed'))
      card.value = answer
      const { card: drawn, orientation } = answer
      // The card is shown first and the round settled behind it. The records are loaded after
      // that, so the new draw can be among them.
      void settle('提交抽签结果失败', { event_count: 1, zodiac: sign, card_name: drawn.name, orientation }).then(loadZodiacRecords)
    } catch (error) {
      logger.error('抽牌失败', error)
      const { silent, needLogin } = error as { silent?: boolean; needLogin?: boolean }
      // An error marked silent is logged but gets no message.
      if (silent) return
      if (needLogin) handleGameStartError(error)
      else showToast(reasonOr(error, say('drawFailed')))
    }
  }

  /** A new card is on its way already: a tap on the back of the old one draws no other. */
  let isTurning = false
  async function drawZodiacCard() {
    const sign = zodiac.value?.name
    // The animal is read before the round begins, so a birthday changed meanwhile does not change
    // what is asked for.
    if (sign && !isTurning) await begin(() => draw(sign))
  }

  /** The card goes down first. */
  async function redrawZodiacCard() {
    const sign = zodiac.value?.name
    // Stops a second tap both during the pause and during the draw itself.
    if (!sign || isDrawing.value || isTurning) return
    card.value = undefined
    isTurning = true
    await wait(REDRAW_MS)
    // Has to be lifted before the next line, because drawZodiacCard refuses while a card is
    // turning.
    isTurning = false
    await drawZodiacCard()
  }

  // Works as a switch: a card that is kept already is let go. A different card takes the place of
  // the old one, as only one is kept.
  function keepCard() {
    if (!card.value || !zodiac.value) return
    keptCard.value = isKept.value
      ? undefined
      : { zodiac: zodiac.value.name, card: card.value.card.name, orientation: card.value.orientation }
    // Letting go stores null, which readKept takes for nothing kept.
    writeSave(KEPT_KEY, { kept: keptCard.value ?? null })
  }

  return {
    birthday,
    zodiac,
    card,
    isDrawing,
    records,
    isExample,
    keptCard,
    isKept,
    applyZodiacBirthday,
    drawZodiacCard,
    redrawZodiacCard,
    keepCard,
  }
}
