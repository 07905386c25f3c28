/** Help with tables of our own: what their types know stays known, so that a name in them can complete the key of a text. */

export const keysOf = <Table extends object>(table: Table) => Object.keys(table) as (string & keyof Table)[]

/** Whether a word from outside is one of ours. */
export const isOneOf = <Word,>(words: readonly Word[], word: unknown): word is Word => (words as readonly unknown[]).includes(word)

/** "easy" as it stands in "levelEasy". */
export const capital = <Word extends string>(word: Word) => (word.charAt(0).toUpperCase() + word.slice(1)) as Capitalize<Word>

type Joined<Word extends string> = Word extends `${infer First}_${infer Rest}` ? `${Capitalize<First>}${Joined<Rest>}` : Capitalize<Word>

/** "four_of_a_kind" as it stands in "typeFourOfAKind". */
export const joined = <Word extends string>(word: Word) => word.split('_').map(capital).join('') as Joined<Word>
