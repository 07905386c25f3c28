/** A variable says what it is: `ownBrandId`, `isKept`, `secondsLeft`. These words alone leave open of what. */
const OPEN = ['own', 'known', 'left', 'kept', 'asked', 'wanted', 'said', 'told', 'held', 'given']
/** Beside one of these, `left` is a side. */
const SIDES = ['top', 'right', 'down', 'above', 'width']

const nouns = {
  meta: { type: 'suggestion', schema: [] },
  create: ({ sourceCode, report }) => ({
    'Program:exit'() {
      for (const { type, set } of sourceCode.scopeManager.scopes) {
        // The parameters in a type are part of what others expect.
        if (type === 'functionType') continue
        for (const word of OPEN) {
          const [declared] = set.get(word)?.defs ?? []
          if (!declared || declared.type === 'ImportBinding' || (word === 'left' && SIDES.some((side) => set.has(side)))) continue
          report({ node: declared.name, message: `Say what is ${word}: see "How we write" in ARCHITECTURE.md.` })
        }
      }
    },
  }),
}

export default { rules: { nouns } }
