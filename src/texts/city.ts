import { defineTexts } from '@/utils/i18n'

defineTexts({
  city: {
    choose: ['想看看哪座城市', 'Which city would you like to explore?'],
    here: ['当前位置', 'Where you are'],
    usual: ['广东·广州', 'Guangzhou, Guangdong'],
  },
  footprint: {
    first: ['首次点亮「{name}」，+{reward} 金蛋', 'You are the first to light up {name}: +{reward} gold eggs'],
    lit: ['点亮「{name}」第 {rank} 位，+{reward} 金蛋', 'You lit up {name} as number {rank}: +{reward} gold eggs'],
    nearby: ['附近有 {count} 个可点亮的地点', '{count} {count:place|places} near you can be lit up'],
    nearest: [
      '附近有 {count} 个可点亮的地点（最近 {distance} 米）',
      '{count} {count:place|places} near you can be lit up (the nearest in {distance} m)',
    ],
  },
})
