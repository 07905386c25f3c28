import { defineTexts } from '@/utils/i18n'

defineTexts({
  invite: {
    shareTitle: ['Pembrik，做任务赚金蛋兑好礼', 'Pembrik: do tasks, earn gold eggs, exchange them for treats'],
  },
})
