import { defineTexts } from '@/utils/i18n'

defineTexts({
  homePage: {
    hello: ['你好，{name}', 'Hello, {name}'],
    helloGuest: ['你好', 'Hello'],
    welcome: ['今天也来攒金蛋', 'Good to see you'],
    empty: ['还没有内容', 'Nothing here yet'],
    emptyNote: ['有新鲜事，会先放在这里', 'News will show up here first'],
  },
})
