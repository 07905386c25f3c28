import { defineTexts } from '@/utils/i18n'

defineTexts({
  bowlingPage: {
    title: ['保龄球', 'Bowling'],
    say: ['绕开木桩，撞倒球瓶', 'Roll past the posts and knock the pins down'],
    note: ['在球道上拖动瞄准，再点投球', 'Drag on the lane to aim, then throw'],
    pick: ['选择难度后开始挑战', 'Pick a difficulty to begin'],
    pickNote: ['选择四档难度，准备进入球道', 'Four difficulties, from short to long'],
    paused: ['球局暂停中', 'Paused'],
    framesFmt: ['{n} 轮', '{n} frames'],

    score: ['得分', 'Score'],
    frame: ['轮次', 'Frame'],
    time: ['时间', 'Time'],
    centre: ['中央', 'Centre'],
    leftFmt: ['左 {n}%', 'Left {n}%'],
    rightFmt: ['右 {n}%', 'Right {n}%'],
    powerFmt: ['力度 {n}%', 'Power {n}%'],
    throw: ['投球', 'Throw'],

    ready: ['调整瞄准和力度后投球', 'Aim, set the power and throw'],
    thrown: ['球已投出', 'Off it goes'],
    rolling: ['球正在球道上滚动', 'There it rolls'],
    strike: ['全中！十瓶一次清空', 'Strike! All ten at once'],
    strikeCounts: ['全中！下一轮奖励分已计入', 'Strike! The next two rolls count twice'],
    spare: ['补中！下一轮有奖励分', 'Spare! All ten are down'],
    spareCounts: ['补中！下一轮可获得奖励分', 'Spare! The next roll counts twice'],
    lastSpare: ['补中！十瓶都倒了', 'Spare! All ten are down'],
    knocked: ['击倒 {n} 瓶', '{n} {n:pin|pins} down'],
    missed: ['没有击倒球瓶，调整角度再试', 'No pin fell. Try another angle'],

    overTitle: ['全部轮次已经完成', 'All frames played'],
    overMessage: ['{strikes} 次全中，{spares} 次补中', '{strikes} {strikes:strike|strikes}, {spares} {spares:spare|spares}'],
    pins: ['保龄球分', 'Bowling score'],

    rulesText: [
      '左右拖动球道瞄准，往上拖加力，再点“投球”；也可以用下面的滑杆。\n每轮两球。一球全倒是全中，后两球的瓶数再加一次；两球全倒是补中，再加后一球。最后一轮后面没有球，不再加分。\n球碰到木桩会弹开。中间没挡住时，用力投正中就有机会全中。\n打完全部轮次，早一点完成还有加分。',
      'Drag sideways to aim and up for more power, then tap "Throw". The sliders below do the same.\nEach frame has two rolls. All ten at once are a strike, and the next two rolls count again; all ten with two rolls are a spare, and the next one does. After the last frame no roll follows.\nThe ball bounces off the posts. When the middle is free, a strong straight ball can be a strike.\nPlay all frames. Being quick brings a few points more.',
    ],
  },
})
