import { defineTexts } from '@/utils/i18n'

defineTexts({
  campusBrandHome: {
    channel: ['校园品牌与权益', 'Brands and benefits on campus'],
    all: ['商品、门店和会员', 'Goods, stores and membership'],
    nothing: ['这个品牌在你的学校还没有活动', 'Nothing from this brand at your school yet'],
  },
})
