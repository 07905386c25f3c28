/** Who earned by friends before the server began: [member, days since they joined the programme]. */
export const SAMPLE_DISTRIBUTORS: [member: number, days: number][] = [[1, 80]]
