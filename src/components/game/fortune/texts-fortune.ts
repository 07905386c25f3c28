import { defineTexts } from '@/utils/i18n'

defineTexts({
  fortuneKit: {
    records: ['以前的记录', 'Earlier readings'],
    all: ['全部', 'All'],
    tarot: ['塔罗', 'Tarot'],
    example: ['示例', 'Example'],
    none: ['还没有记录，先来一次', 'Nothing yet. Have your first reading'],
  },
})
