/*
 * Registers the words of the ad watching page on import; {n}, {target} and {left} are filled in by
 * the caller.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  taskAdWatchPage: {
    progressTip: ['已看 {n}/{target}，再接再厉', '{n} of {target} watched, keep going'],
    floatTip: ['再看 {left} 次就完成', '{left} more to go'],
    shareTitle: ['看视频，拿广告币', 'Watch videos, earn ad coins'],
    sharePromo: ['看几段小视频，就有奖励', 'Watch a few short videos for a reward'],
    shareNote: ['完整看完才算数', 'Only videos watched to the end count'],
  },
})
