import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: { pages__brand__webview__webview: ['品牌', 'Brand'] },
  brandWebviewPage: { loadError: ['页面加载失败', 'Failed to load page'] },
})
