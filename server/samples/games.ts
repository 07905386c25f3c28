/** Games with settings of their own; every other game of the app plays by the usual rule. */
export interface SampleGame {
  code: string
  name: string
  /**
   * The rows below use skill, strategy and social; luck and fortune are allowed but have no row
   * here.
   */
  category: 'luck' | 'skill' | 'strategy' | 'social' | 'fortune'
  description: string
  tags: string[]
}

/**
 * Tags are collected from the remaining arguments, so a game without them has an empty list and
 * not undefined.
 */
const game = (code: string, name: string, category: SampleGame['category'], description: string, ...tags: string[]): SampleGame => ({
  code,
  name,
  category,
  description,
  tags,
})

/**
 * History looks up number_merge and link_game under the same codes in GAME_REGISTRY, so a code
 * can't be renamed here alone.
 */
export const SAMPLE_GAMES = [
  game('duck_grab', '接金蛋', 'skill', '左右拖动小鸭，接住掉下来的金蛋。', 'hot'),
  game('card_flip', '记忆翻牌', 'strategy', '翻开两张一样的牌，记得越牢越快。', 'hot'),
  game('link_game', '连连看', 'skill', '两次转弯以内，把一样的连起来。'),
  game('water_sort', '倒水分色', 'strategy', '每一瓶只留一种颜色。', 'hot'),
  game('sudoku', '数独', 'strategy', '安静地填满九宫格。'),
  game('twenty_four', '二十四点', 'strategy', '四张牌，算出二十四。'),
  game('number_merge', '数字合并', 'strategy', '把一样的数字推到一起。', 'new'),
  game('gomoku', '五子棋', 'strategy', '和小鸭下一盘。'),
  game('idiom_chain', '成语接龙', 'strategy', '接上最后一个字。'),
  game('duck_dash', '小鸭快跑', 'skill', '跳过石头，跑远一点。', 'new'),
  game('quiz', '知识问答', 'social', '十道题，看看你知道多少。'),
  game('brick_breaker', '打砖块', 'skill', '别让小球掉下去。'),
]
