import { defineEntries } from '@/utils/entries'

export default defineEntries({
  push: {
    '/pages/task/my-tasks': 'task task_',
  },
})
