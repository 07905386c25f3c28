/** The three tables of blackjack. Whoever sits down pays the entry, and each hand is worth as many points. */
export interface BlackjackScene {
  id: 'rookie' | 'pro' | 'master'
  icon: string
  entryEgg: number
  decks: number
  /** The dealer draws on an ace and a 6. */
  soft17Hit: boolean
  /** By splitting, a seat holds no more hands than these. */
  maxSplitHands: number
}

export const BLACKJACK_SCENES: readonly BlackjackScene[] = [
  { id: 'rookie', icon: 'star', entryEgg: 5, decks: 1, soft17Hit: false, maxSplitHands: 2 },
  { id: 'pro', icon: 'crown', entryEgg: 10, decks: 2, soft17Hit: true, maxSplitHands: 2 },
  { id: 'master', icon: 'trophy', entryEgg: 20, decks: 6, soft17Hit: true, maxSplitHands: 3 },
]

export const sceneById = (id: string): BlackjackScene => BLACKJACK_SCENES.find((scene) => scene.id === id) ?? BLACKJACK_SCENES[0]!
