/** What the homes of brands say. */
export default {
  '每消费 1 元返 1 金蛋，第一张小票双倍，100 金蛋抵 1 元':
    '1 gold egg for each yuan, twice as many for the first receipt. 100 are worth ¥1',
  试用: 'Trial',
  '共 {n} 份': '{n} in all',
  '{n} 人申请': '{n} applied',
  已结束: 'Over',
  票根换广告币: 'Tickets become ad coins',
  '看完电影，票根别扔': 'Keep your ticket after the film',
  '登录后，票根能换广告币': 'Log in and turn tickets into ad coins',
  每张只能换一次: 'Each counts once',
}
