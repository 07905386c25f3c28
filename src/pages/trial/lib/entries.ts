import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'trials', icon: 'package', title: ['我的试用', 'Trials'], link: '/pages/trial/my/list', group: 'mine', tile: 90 }],
})
