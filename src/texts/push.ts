import { defineTexts } from '@/utils/i18n'

defineTexts({
  appPush: {
    enabled: ['消息提醒已开启', 'Notifications are on'],
  },
})
