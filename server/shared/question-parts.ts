/** What a question is made of, to tell which known one it is like. */
const EMPTY_WORDS = new Set(
  'a an the i me my do does did how is are was what which of for to in on it and or can could please you your'.split(' '),
)

/** English words without their plural, Chinese in pairs of characters. */
export function partsOf(question: string): Set<string> {
  const english = (question.match(/[a-z]+/g) ?? []).filter((word) => !EMPTY_WORDS.has(word)).map((word) => word.replace(/(?<=..)s$/, ''))
  const chinese = (question.match(/\p{Script=Han}+/gu) ?? []).flatMap((run) => {
    const signs = Array.from(run)
    return signs.slice(1).map((sign, index) => signs[index]! + sign)
  })
  return new Set([...english, ...chinese])
}
