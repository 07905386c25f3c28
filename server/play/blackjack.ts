/** A round of blackjack costs the entry of its scene. What it brings back can only buy things. */
import { sceneById } from '../../src/utils/game-rules/blackjack/scenes'
import { defineRound } from './special-rounds'

defineRound('blackjack21', { price: (difficulty) => sceneById(difficulty).entryEgg, isBound: true })
