/*
 * Registers the wording of the one-tap duck page, each entry a pair of Chinese first and English
 * second under one key. The page asks for an entry by its full path, such as
 * duckOneTapPage.perfect, either in the code or through a key that a level carries. Nothing is
 * returned from here: the entries exist once this module has been loaded, so that has to happen
 * before the page looks one up.
 */
import { defineTexts } from '@/utils/i18n'

// The keys in snake case are not free to rename. useDuckOneTap joins duckOneTapPage with the
// reason of a miss, so a key such as bad_timing must be spelled like the reason. Names in braces,
// such as {n}, are filled in and must stay the same in both languages. The total of 1,560 in
// rulesText is typed out in both, and has to be changed by hand when the points of the levels
// change.
defineTexts({
  duckOneTapPage: {
    title: ['小鸭一点就中', 'One-tap duck'],
    setupTitle: ['十个小关，只用点一下', 'Ten levels, one tap at a time'],
    setupCopy: ['圈合上的时候，点屏幕', 'Tap when the ring closes'],

    compliance: ['单机 PvE · 无联网对战 · 无押注 · 无输赢分账', 'Single player · no wagers, no stakes'],

    levelChargeJump: ['蓄力跳', 'Charge jump'],
    levelChargeJumpHint: ['力气满了，点一下跳过去', 'Tap to leap when the bar is full'],
    levelTurnRun: ['转弯跑', 'Turn and run'],
    levelTurnRunHint: ['跑到弯口，点一下转弯', 'Tap to turn at each corner'],
    levelRhythmTap: ['敲小鼓', 'Drum beat'],
    levelRhythmTapHint: ['火苗进圈，点一下敲鼓', 'Tap when a flame is in the ring'],
    levelGravityFlip: ['倒着走', 'Upside down'],
    levelGravityFlipHint: ['快撞上了，点一下换到对面', 'Tap to fall to the other side'],
    levelStackTower: ['叠高塔', 'Tower'],
    levelStackTowerHint: ['积木到正中间，点一下放下', 'Tap when the block is in the middle'],
    levelLaunchTarget: ['扔中靶', 'On target'],
    levelLaunchTargetHint: ['靶子到头顶，点一下扔蛋', 'Tap when the target is overhead'],
    levelDodgeRunner: ['躲路障', 'Dodge'],
    levelDodgeRunnerHint: ['路障到跟前，点一下换道', 'Tap to change lanes at a barrier'],
    levelCatchItem: ['接星星', 'Catch stars'],
    levelCatchItemHint: ['星星落到篮口，点一下去接', 'Tap as the star reaches the basket'],
    levelFlipPlatform: ['翻跳台', 'Flip and bounce'],
    levelFlipPlatformHint: ['小鸭落下来，点一下翻跳台', 'Tap to flip the pad as you land'],
    levelTimeGrab: ['抢金蛋', 'Grab the egg'],
    levelTimeGrabHint: ['指针指到金蛋，点一下拿走', 'Tap when the hand points at the egg'],

    hudTime: ['时间', 'Time'],
    hudLevel: ['关卡', 'Level'],
    hudCleared: ['过关', 'Cleared'],
    hudAttempts: ['重来', 'Retries'],
    hudScoreEvent: ['每次得分', 'Per hit'],
    next: ['第 {n} 关', 'Level {n}'],
    again: ['第 {n} 关，再来一次', 'Level {n}, once more'],

    perfect: ['正好', 'Perfect'],
    bad_timing: ['点早了或点晚了', 'Not on the beat'],
    missed_window: ['这一拍没点', 'You let one pass'],
    timeout: ['时间到了', 'Time is up'],
    wrong_column: ['篮子没赶上', 'The basket was late'],

    pausedTitle: ['本局已暂停，这关还剩 {seconds} 秒', 'Paused, {seconds} s left in this level'],
    resultTitle: ['十关全过', 'All ten cleared'],
    resultMessage: ['一关都没重来', 'Without a single retry'],
    resultMessageRetries: ['重来了 {n} 次', 'With {n} {n:retry|retries}'],

    rulesText: [
      '每一关只有一个动作：点屏幕。白圈合上、变绿的时候点，就算点中。点早了、点晚了，或者没点，都算失误。\n点中的次数够了就过关；失误太多，或者时间到了，这一关重来，次数不限。\n点中得分，过关另有加分，十关一共 1,560 分。中途离开，过了的关也算数。\n自己玩，没有联网、匹配、押注和交易。',
      'Each level has one move: a tap. Tap when the white ring closes and turns green. Too early, too late or not at all is a miss.\nEnough hits win the level. After too many misses, or when time is up, it starts again, as often as you need.\nHits score, and each level won adds a bonus: 1,560 points in all. If you leave, the levels you won still count.\nYou play alone: no matches, wagers or trades.',
    ],
  },
})
