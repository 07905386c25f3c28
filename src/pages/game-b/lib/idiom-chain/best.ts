import { bestScoreAt } from '../best-score'

export const { read: readBestScore, keep: keepBestScore } = bestScoreAt('idiom_chain_best_score')
