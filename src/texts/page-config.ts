import { defineTexts } from '@/utils/i18n'

defineTexts({
  pageConfig: {
    previewExpired: ['预览链接已过期，已切换为线上已发布配置', 'The preview link has expired; this is the published page'],
  },
})
