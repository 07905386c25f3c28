import { defineTexts } from '@/utils/i18n'

defineTexts({
  trialProgress: {
    steps: {
      applied: ['提交申请', 'Applied'],
      approved: ['审核通过', 'Approved'],
      received: ['收到商品', 'Received'],
      reported: ['提交报告', 'Reported'],
      done: ['试用完成', 'Done'],
    },
    status: {
      none: ['未申请', 'Not Applied'],
      pending: ['审核中', 'In review'],
      approved: ['已批准', 'Approved'],
      in_progress: ['试用中', 'In Trial'],
      submitted: ['已提交', 'Submitted'],
      completed: ['已完成', 'Done'],
      rejected: ['未通过', 'Not accepted'],
    },
  },
})
