/*
 * Registers, when imported, the Chinese and English words for the polls: tabs, states, counts, and
 * what is said after a vote.
 */
import { defineTexts } from '@/utils/i18n'

// usePolls says voteSuccess with the reward as {n} and falls back to voted when there is no
// reward, so that nobody reads "+0". The words of voteFailed stand in where an error brings no
// reason of its own.
defineTexts({
  votePage: {
    author: ['平台投票', 'Pembrik asks'],
    tabHot: ['热门', 'Popular'],
    tabNew: ['最新', 'New'],
    tabJoined: ['我投过的', 'Mine'],
    tabEnded: ['已结束', 'Ended'],
    statusOngoing: ['进行中', 'In progress'],
    statusEnded: ['已结束', 'Ended'],
    optionCountUnit: ['{n} 票', '{n} {n:vote|votes}'],
    participantUnit: ['{n} 人参与', '{n} answered'],
    commentUnit: ['{n} 条评论', '{n} {n:comment|comments}'],
    comment: ['评论', 'Comment'],
    vote: ['投票', 'Vote'],
    result: ['看结果', 'Results'],
    chooseFirst: ['点一个选项就投票了', 'Tap an answer to vote'],
    viewResult: ['结果就在选项旁边', 'The results stand beside the answers'],
    voteSuccess: ['已投票，+{n} 枚金蛋', 'Voted, +{n} gold eggs'],
    voted: ['已投票', 'Voted'],
    voteFailed: ['投票没有成功，请再试一次', 'Your vote did not arrive. Please try again'],
    shareVote: ['叫朋友一起投票', 'Ask your friends too'],
    empty: ['这里还没有投票', 'No polls here yet'],
    loginNote: ['登录后，这里是你投过的', 'Log in to see the polls you answered'],
    shareTitle: ['来投一票', 'Cast your vote'],
    sharePromo: ['{n} 个投票进行中', '{n} open {n:poll|polls}'],
  },
})
