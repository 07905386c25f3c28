/*
 * Defines the wording around the legal documents, each text as a pair with Chinese first and
 * English second. The module exports nothing and works by being imported, as `defineTexts` runs on
 * loading. `version` and `validFor` repeat one date in both languages, so a new date goes into
 * four strings.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  navAgreement: {
    user: ['用户协议', 'User agreement'],
    privacy: ['隐私政策', 'Privacy policy'],
    distribution: ['分销员协议', 'Distributor agreement'],
    userTitle: ['Pembrik用户协议', 'Pembrik user agreement'],
    privacyTitle: ['Pembrik隐私政策', 'Pembrik privacy policy'],
    distributionTitle: ['Pembrik分销员协议', 'Pembrik distributor agreement'],
    version: ['版本：V2.0　更新日期：2026年10月25日', 'Version V2.0, changed on 25 October 2026'],
    validFor: [
      '生效日期：2026年10月25日　适用产品：Pembrik App（Android）及同名小程序、H5 页面',
      'Valid from 25 October 2026 for the Pembrik app (Android), mini program and web pages',
    ],
    shareTitleUser: ['Pembrik 用户协议', 'Pembrik user agreement'],
    shareTitlePrivacy: ['Pembrik 隐私政策', 'Pembrik privacy policy'],
    shareTitleDistribution: ['Pembrik 分销员协议', 'Pembrik distributor agreement'],
    sharePromo: ['说清楚，才放心', 'Clear words, good faith'],
    shareNote: ['随时可以查看', 'Read it any time'],
  },
})
