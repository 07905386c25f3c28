import { defineEntries } from '@/utils/entries'

export default defineEntries({
  push: {
    '/pages/tab-community/index': 'content community_ comment_ like_',
  },
})
