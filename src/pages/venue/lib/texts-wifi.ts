import { defineTexts } from '@/utils/i18n'

defineTexts({
  wifiJoinPage: {
    scan: ['用手机相机扫码，就能连上', 'Scan it with a phone camera to join'],
    save: ['保存二维码', 'Save the code'],
    saved: ['已保存到相册', 'Saved to your album'],
    downloaded: ['二维码已下载', 'Code downloaded'],
    saveFailed: ['保存失败，请长按二维码', 'Not saved. Press and hold the code'],
    pressCode: ['请长按二维码保存', 'Press and hold the code to save it'],
    gift: ['连上就送 {n} 枚金蛋', '{n} gold eggs for joining'],
    giftNote: ['每个品牌可领一次，能换东西，不能提现', 'Once for each brand, to spend here'],
    claim: ['领取', 'Collect'],
    claimed: ['已领取', 'Collected'],
    got: ['金蛋 +{n}', '+{n} gold eggs'],
    none: ['这个品牌还没有 Wi-Fi', 'This brand has no Wi-Fi yet'],
  },
})
