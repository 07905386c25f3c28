import { defineTexts } from '@/utils/i18n'

defineTexts({
  appMap: {
    sketch: ['示意图', 'Sketch'],
    metres: ['{n} 米', '{n} m'],
    kilometres: ['{n} 公里', '{n} km'],
  },
  ownPlace: {
    denied: ['没有定位权限，在设置里打开后再试', "We can't see where you are: allow it in the settings"],
    timeout: ['定位太久没有回应，请再试一次', 'Finding you took too long, please try again'],
    unavailable: ['没有找到你的位置，换个开阔的地方再试', "We couldn't find you: try again under the open sky"],
  },
})
