/** Games have their English names in the app's own register. */
import { GAME_REGISTRY } from '../../src/utils/game-catalogue/registry'

export default {
  ...Object.fromEntries(Object.values(GAME_REGISTRY).map(({ name, english }) => [name, english])),

  接金蛋: 'Duck grab',
  '左右拖动小鸭，接住掉下来的金蛋。': 'Drag the duck and catch the falling gold eggs.',
  '翻开两张一样的牌，记得越牢越快。': 'Turn over two of a kind. A good memory helps.',
  '两次转弯以内，把一样的连起来。': 'Link two of a kind with two turns at most.',
  '每一瓶只留一种颜色。': 'One colour for each bottle.',
  '安静地填满九宫格。': 'Fill the grid in peace.',
  '四张牌，算出二十四。': 'Four cards, make 24.',
  '把一样的数字推到一起。': 'Push equal numbers together.',
  '和小鸭下一盘。': 'Five in a row, against the duck.',
  '接上最后一个字。': 'Go on with the last character.',
  '跳过石头，跑远一点。': 'Jump the stones and run far.',
  '十道题，看看你知道多少。': 'Ten questions. How much do you know?',
  '别让小球掉下去。': 'Keep the ball up.',
}
