import { defineEntries } from '@/utils/entries'

export default defineEntries({
  push: {
    '/pages/activity/index': 'activity activity_',
  },
})
