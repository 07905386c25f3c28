/** What is thrown into the air to be cut, each with the colour of its juice, and the bombs among it. */
import { iconStamp, type Stamp } from './pictures'

export interface Fruit {
  stamp: Stamp
  juice: string
}

/** So large is a picture at the scale of 1, in px. */
export const FRUIT_SIZE = 96

export const FRUITS: readonly Fruit[] = (
  [
    ['watermelon', '#F04452'],
    ['orange', '#FF9B32'],
    ['banana', '#F6D743'],
    ['strawberry', '#F24570'],
    ['grapes', '#9B59F6'],
    ['peach', '#FF8C6B'],
    ['pineapple', '#F5B83D'],
    ['cherries', '#D82F4E'],
    ['lemon', '#F5DE45'],
    ['tomato', '#E84A3B'],
  ] as const
).map(([name, juice]) => ({ stamp: iconStamp(name, FRUIT_SIZE, juice), juice }))

export const BOMB = iconStamp('bomb', FRUIT_SIZE, '#4A4A55')
