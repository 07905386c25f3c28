/** Looks through a list of levels for what would leave one of them without a way to win. */
import { recordOf, rowsOf, type PlainRecord } from '@/utils/fields'
import { BRAIN_ANSWER_KINDS, BRAIN_ELEMENT_KINDS, BRAIN_LEVEL_TYPES } from './vocabulary'

/**
 * These three are typed as `unknown` so that `includes` takes whatever a level holds, with no cast
 * before the check.
 */
const KINDS: readonly unknown[] = BRAIN_ANSWER_KINDS
const TYPES: unknown[] = Object.values(BRAIN_LEVEL_TYPES)
const ELEMENTS: unknown[] = Object.values(BRAIN_ELEMENT_KINDS)
/**
 * Each of these kinds is judged by a tap on one `targetId`, so a word of the prompt can stand in
 * for a thing of the scene.
 */
const INLINE = ['tap', 'tap_count', 'tap_after']

/**
 * An empty text counts as missing.
 */
const isText = (value: unknown) => typeof value === 'string' && !!value
/**
 * Both ends count as inside. NaN fails each comparison, so it is refused like a text.
 */
const isPercent = (value: unknown) => typeof value === 'number' && value >= 0 && value <= 100

/** The things in the scene that an answer names. */
const namedBy = ({ targetId, ids, id, pairs, sliderId }: PlainRecord): unknown[] =>
  [targetId, ...((ids as unknown[] | undefined) ?? []), id, ...rowsOf(pairs).flatMap((pair) => [pair.id, pair.targetId]), sliderId].filter(
    Boolean,
  )

/**
 * Yields one message for each fault and goes on, so a level with three faults gives three messages
 * in one pass. `place` counts from 1, and an id must equal it.
 */
function* faultsOf(level: PlainRecord, place: number): Generator<string> {
  if (level.id !== place) yield `id 应为 ${place}，实际 ${String(level.id)}`
  if (!isText(level.promptKey)) yield '缺 promptKey'
  if (!isText(level.hintKey)) yield '缺 hintKey'
  const answer = recordOf(level.answer)
  // Asks the raw field and not the record made from it, so a level with no answer gets this
  // message and not one about its kind as well.
  if (!level.answer) yield '缺 answer'
  else if (!KINDS.includes(answer.kind)) yield `answer.kind 非法：${String(answer.kind)}`
  if (!TYPES.includes(level.type)) yield `type 非法：${String(level.type)}`

  const items = rowsOf(recordOf(level.scene).items)
  const ids = items.map(({ id }) => id)
  if (!items.length) yield 'scene.items 为空'
  // A set drops duplicates: ids a, b, a give a size of 2 against a length of 3.
  if (new Set(ids).size < ids.length) yield 'scene 元素 id 重复'
  if (!ids.every(Boolean)) yield '存在无 id 的场景元素'
  for (const { id, kind, x, y } of items) {
    if (!ELEMENTS.includes(kind)) yield `元素 ${String(id)} kind 非法：${String(kind)}`
    if (!isPercent(x) || !isPercent(y)) yield `元素 ${String(id)} 坐标越界（${String(x)},${String(y)}）`
  }

  // `String` turns a missing kind into 'undefined', which is not in the list and so is reported
  // too.
  if (answer.inline && !INLINE.includes(String(answer.kind))) yield `answer.inline 只允许用于 ${INLINE.join('/')}`
  // An inline target names a word, so it is not looked for among the items. For the rest, every id
  // that the answer names must be in the scene, or no event on the scene could satisfy it.
  if (!answer.inline) for (const id of namedBy(answer)) if (!ids.includes(id)) yield `answer 引用的元素不存在：${String(id)}`
  // The rule for this kind reads the positions of switches, which come from the items of kind
  // `switch`.
  if (answer.kind === 'toggle_all' && !items.some(({ kind }) => kind === 'switch')) yield 'toggle_all 关卡没有开关元素'
}

/**
 * Anything but an array is treated as an empty list, which is an error in itself. Warnings leave
 * `ok` true; one error makes it false.
 */
export function brainValidateLevels(levels: unknown): { ok: boolean; errors: string[]; warnings: string[] } {
  const list = Array.isArray(levels) ? (levels as unknown[]) : []
  const errors = list.length ? [] : ['关卡列表为空']
  const warnings: string[] = []
  list.forEach((entry, index) => {
    const say = (fault: string) => `#${index + 1} ${fault}`
    // Ends the work on this entry, since it has no fields to read. The index still counts it, so
    // the next levels keep their numbers.
    if (!entry || typeof entry !== 'object') return errors.push(say('关卡不是对象'))
    const level = entry as PlainRecord
    errors.push(...Array.from(faultsOf(level, index + 1), say))
    const hasSlider = rowsOf(recordOf(level.scene).items).some(({ kind }) => kind === 'slider')
    // The prefix covers both `slider` and `slider_then_tap`.
    if (String(recordOf(level.answer).kind).startsWith('slider') && !hasSlider) warnings.push(say('slider 关卡没有滑块元素'))
  })
  return { ok: !errors.length, errors, warnings }
}
