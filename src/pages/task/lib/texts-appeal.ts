/*
 * Registers the words of the appeal page as pairs of Chinese and English, simply by being
 * imported.
 */
import { defineTexts } from '@/utils/i18n'

// useTaskAppeal names reasonRequired, submitFailedRetry and appealSubmitted in plain strings, so
// renaming a key here means changing it there too. The last group adds a single word under
// walletPage, a name that is not this page's own.
defineTexts({
  taskAppealPage: {
    notPassed: ['未通过', 'Not accepted'],
    waiting: ['申诉审核中', 'Appeal in review'],
    settled: ['不用申诉了', 'Nothing to appeal'],
    submitTimeLabel: ['提交时间', 'Submitted'],
    auditOpinionLabel: ['审核意见', "Reviewer's note"],
    appealReasonTitle: ['申诉理由', 'Your reason'],
    reasonPlaceholder: ['说说哪里不对，写得越具体越好', "What's wrong? Be as exact as you can"],
    extraMaterials: ['补充照片', 'More photos'],
    noticeTitle: ['申诉前看一眼', 'Before you submit'],
    noticeLine1: ['理由一次说清楚', 'Give all your reasons at once'],
    noticeLine2: ['照片要清楚，能看到任务要求的内容', 'Photos must show clearly what the task asks for'],
    noticeLine3: ['交了之后，留意审核结果', 'Look out for the result afterwards'],
    submitAppeal: ['提交申诉', 'Send appeal'],
    submitting: ['提交中', 'Sending'],
    reasonRequired: ['写一写申诉理由', 'Please write your reason'],
    appealSubmitted: ['申诉已提交', 'Appeal sent'],
    submitFailedRetry: ['没有提交成功，内容还在，请重试', 'Not sent. Your text is still here, please try again'],
    guestNote: ['登录后才能申诉', 'Log in to appeal'],
    missing: ['没有找到这条任务记录', 'This submission was not found'],
    missingNote: ['从「我的任务」里未通过的任务进来', 'Open it from a rejected task in My tasks'],
  },
  walletPage: { auditTime: ['审核时间', 'Checked'] },
})
