import { defineTexts } from '@/utils/i18n'

defineTexts({
  bulletHellPage: {
    title: ['弹幕穿梭', 'Bullet storm'],
    say: ['拖着小鸭躲子弹，它会自己开火', 'Drag the duck. It fires by itself'],
    note: ['{n} 秒内打败第 {wave} 波的首领', 'Beat the boss of wave {wave} within {n} s'],
    wave: ['第 {n} 编队入场', 'Wave {n}'],
    waveLabel: ['波次', 'Wave'],
    time: ['时间', 'Time'],
    kills: ['击破', 'Beaten'],
    weaponLabel: ['火力', 'Weapon'],
    charge: ['强化模块', 'Modules'],
    combo: ['最高连击', 'Best streak'],
    fire: ['连射', 'Rapid fire'],

    begin: ['拖动机甲飞鸟，自动火力已开启', 'Drag to fly. The duck fires by itself'],
    sentry: ['守卫击破 +{points}', 'Guard beaten: +{points}'],
    weapon: ['火力升级 · {n} 级', 'Weapon level {n}'],
    weaponFull: ['火力已满 +{points}', 'Weapon is at its best: +{points}'],
    powerup: ['获得强化模块', 'A weapon module'],
    boss: ['终局首领进入空域', 'Here comes the boss'],
    damage: ['机体受损，剩余 {n} 命', 'Hit! {n} {n:life|lives} left'],

    won: ['首领被击破', 'The boss is beaten'],
    wonMessage: ['击破终局首领，尚余 {time}', 'With {time} to spare'],
    timeout: ['时间到了', 'Time is up'],
    timeoutMessage: ['倒计时结束，最高火力 Lv.{n}', 'Your weapon had reached level {n}'],
    lost: ['小鸭被击落了', 'The duck went down'],
    lostMessage: ['生命耗尽，本局击破 {n} 架敌机', 'You beat {n} {n:enemy|enemies} this time'],

    rulesText: [
      '在画面上拖动，小鸭就飞到手指上方，躲开发光的子弹。只有身上的小红点会被打中。\n它会自己开火；按住“连射”打得更快。\n击破的敌机有时会掉下金色模块，三个让火力升一级。\n打败最后一波的首领就赢了。命用完或时间到了，这局就结束。',
      'Drag on the screen: the duck flies above your finger. Dodge whatever glows. Only the small red dot on its back can be hit.\nIt fires by itself; hold "Rapid fire" for more.\nBeaten enemies sometimes drop a golden module. Three make a better weapon.\nBeat the last wave\'s boss to win. The round ends when your lives or the time run out.',
    ],
  },
})
