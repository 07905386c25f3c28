/** How the sample tasks are written down. */
export interface SampleTask {
  id: number
  brand: number
  type: string
  title: string
  description: string
  reward: number
  /** How it is proved; see tasks/task-proof. */
  verify: string
  cover: string
  period: 'once' | 'daily' | 'weekly'
  /** How often it must be done. */
  target: number
  /** Whose action counts: "name" or "name:subject". */
  action: string
  stay: number
  url: string
  quota: number
  taken: number
  level: number
  /** Days until it ends; 0 never, below 0 it has ended. */
  days: number
  tags: string[]
  steps: [title: string, text: string][]
  coin: 'eggs' | 'ad'
}
