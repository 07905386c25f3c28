import { defineTexts } from '@/utils/i18n'

defineTexts({
  bulletSurvivalPage: {
    title: ['弹幕求生', 'Bullet survival'],
    say: ['左右拖动躲子弹，自动开火', 'Drag to dodge. It fires by itself'],
    pick: ['选择难度后进入战场', 'Pick a difficulty to begin'],
    next: ['准备进入战场', 'Ready for another round'],
    note: ['撑满 {n} 秒就赢', 'Last {n} seconds to win'],
    time: ['时间', 'Time'],
    waveLabel: ['波次', 'Wave'],
    kills: ['击破', 'Beaten'],
    upgrades: ['强化', 'Upgrades'],
    survived: ['撑过', 'Lasted'],
    begin: ['单指拖动移动，武器会自动攻击', 'Drag to move. The duck fires by itself'],
    playing: ['拖动移动，自动攻击最近目标', 'Drag to move. The nearest one is shot at'],

    waveStart: ['第 {n} 波敌人来袭', 'Wave {n}'],
    ring: ['环形围猎正在收拢', 'A ring closes in'],
    damage: ['受到伤害，立即调整走位', 'Hit! Move away'],
    rapid_fire: ['强化：快速射击', 'Upgrade: faster shots'],
    twin_shot: ['强化：多一发子弹', 'Upgrade: one more bullet'],
    power_core: ['强化：威力更大', 'Upgrade: harder hits'],
    piercing: ['强化：子弹穿透', 'Upgrade: bullets fly through'],
    repair: ['强化：恢复一条命', 'Upgrade: a life back'],
    guard_plate: ['强化：多一条命', 'Upgrade: one more life'],

    won: ['撑到最后了', 'You made it'],
    wonMessage: ['撑满 {n} 秒，击破 {kills} 个敌人', '{n} seconds, and {kills} {kills:enemy|enemies} beaten'],
    lost: ['小鸭被击落了', 'The duck went down'],
    lostMessage: ['撑了 {n} 秒，到了第 {wave} 波', 'You lasted {n} {n:second|seconds}, up to wave {wave}'],

    rulesText: [
      '在画面上左右拖动，小鸭就跟着手指移动，躲开子弹和敌人。\n它会自己朝最近的敌人开火，每过 9 秒得到一次强化。\n敌人一波比一波多，有时从四周围成一圈。\n撑到时间结束就赢了，命用完就输了。',
      'Drag left and right on the screen: the duck follows your finger. Dodge bullets and enemies.\nIt fires at the nearest enemy by itself, and gets an upgrade every 9 seconds.\nEach wave is bigger, and sometimes they come in a ring.\nLast until the time is up to win. Without lives you lose.',
    ],
  },
})
