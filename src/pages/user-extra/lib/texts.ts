import { defineTexts } from '@/utils/i18n'

defineTexts({
  navAgreement: {
    user: ['用户协议', 'User agreement'],
    privacy: ['隐私政策', 'Privacy policy'],
    shareTitleUser: ['Pembrik 用户协议', 'Pembrik user agreement'],
    shareTitlePrivacy: ['Pembrik 隐私政策', 'Pembrik privacy policy'],
    sharePromo: ['说清楚，才放心', 'Clear words, good faith'],
    shareNote: ['随时可以查看', 'Read it any time'],
  },
  navPages: { 'pages__user-extra__agreement': ['用户协议', 'User agreement'] },
})
