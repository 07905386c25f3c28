/** What was told before, as a list shows it. */
export interface ToldRow {
  /** The small picture, or in its place a word such as the grade of a stick. */
  icon?: string
  mark?: string
  markClass?: string
  name: string
  time: string
  result?: string
}
