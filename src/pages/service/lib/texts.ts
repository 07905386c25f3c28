import { defineTexts } from '@/utils/i18n'

defineTexts({
  weworkPage: {
    loading: ['正在获取专属客服二维码…', 'Getting your code…'],
    boundTitle: ['你已经添加过专属客服', 'You already have a contact'],
    boundNote: ['无需重复添加，直接在微信里找这位客服聊天即可。', 'Just open the chat in WeChat.'],
    title: ['添加专属客服', 'Add your contact'],
    note: ['加客服后自动成为会员，可领新人权益', 'Become a member and get the newcomer benefits'],
    tip: ['长按二维码保存图片，再用微信「扫一扫」→「相册」识别', 'Hold the code to save it, then scan it from your album in WeChat'],
    step1: ['长按上方二维码保存到相册', 'Hold the code above to save it'],
    step2: ['打开微信「扫一扫」→ 右上角「相册」', 'In WeChat open Scan, then Album'],
    step3: ['选中刚保存的图片即可添加客服', 'Choose the picture you just saved'],
    save: ['保存二维码到相册', 'Save the code'],
    saving: ['保存中…', 'Saving…'],
    saved: ['已保存到相册', 'Saved to your album'],
    downloaded: ['二维码已下载', 'Code downloaded'],
    saveFailed: ['保存失败，请长按图片保存', 'Not saved, please hold the picture instead'],
    noCode: ['暂未获取到客服二维码', 'No code available right now'],
    noCodeNote: ['请稍后重试，或直接在门店找店员添加', 'Try again later, or ask the staff in a store'],
    loginFirst: ['请先登录后再添加客服', 'Please log in first'],
    albumClosed: [
      '保存二维码需要访问相册，请在设置中允许后重试',
      'Saving the code needs your album. Please allow it in the settings and try again',
    ],
    loginFirstNote: ['返回上一页登录后重新进入', 'Log in, then open this page again'],
    failed: ['获取客服二维码失败', 'The code did not load'],
    network: ['请检查网络后重试', 'Check your connection and try again'],
    imageFailed: ['二维码加载失败', 'The picture did not load'],
    again: ['重新获取', 'Try again'],
    foot: ['二维码仅限本人使用，请勿转发', "This code is for you only. Please don't share it"],
  },
})
