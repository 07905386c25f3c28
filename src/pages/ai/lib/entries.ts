import { defineEntries } from '@/utils/entries'

export default defineEntries({
  push: {
    '/pages/ai/signin/index': 'checkin checkin_ signin_',
  },
})
