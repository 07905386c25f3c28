/** Who earned by friends before the server began: [member, days since they joined the programme]. */
export const SAMPLE_DISTRIBUTORS: [member: number, days: number][] = [[1, 80]]

/** Who has applied without success: [member, days ago, why the answer was no]; one still waits for an answer. */
export const SAMPLE_APPLICATIONS: [member: number, days: number, refusal?: string][] = [
  [7, 0],
  [10, 6, '微信号没有找到，核对后可以再申请一次。'],
]
