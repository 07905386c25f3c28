import { defineTexts } from '@/utils/i18n'

/** The report itself stays Chinese in every language, as the support reads it. */
defineTexts({
  launchPage: {
    slogan: ['日子里的小事，\n都换成喜欢的东西', 'Small things you do,\nnice things you get'],
    b1: ['做任务攒金蛋', 'Earn gold eggs'],
    b2: ['金蛋换好物', 'Swap them for goods'],
    b3: ['附近有惊喜', 'Find places nearby'],
    swipeHint: ['马上就好，往下逛逛', 'Nearly there, scroll on and look around'],
    diagTitle: ['启动诊断（页面没有按预期跳转）', 'Start diagnostics (the next page did not open)'],
    diagTip: ['请点「复制诊断」把内容发我；或直接截图本页。', 'Tap "Copy" and send us the text, or take a screenshot.'],
    diagCopy: ['复制诊断', 'Copy'],
    diagHeal: ['清除缓存并重进', 'Clear the cache and restart'],
    diagHome: ['直接进首页', 'Go to the home page'],
    diagCopied: ['已复制，可直接粘贴发我', 'Copied, paste it to us'],
    diagCopyFailed: ['复制失败，请截图本页', 'Not copied, please take a screenshot'],
    timeoutTitle: ['加载超时', 'This took too long'],
    timeoutText: [
      '网络较慢，已直接为你进入首页。若首页仍显示异常，请清除小程序缓存后重新打开（长按小程序图标删除后重进，或微信「我 → 设置 → 通用 → 存储空间」清理缓存）。',
      'The network is slow, so we took you straight to the home page. If it still looks wrong, clear the cache of the mini program and open it again.',
    ],
    gotIt: ['好的', 'OK'],
  },
})
