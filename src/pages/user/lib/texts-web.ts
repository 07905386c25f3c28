/*
 * Registers the words of the web view page, in Chinese and English, when the module is loaded.
 * They serve three situations: logging in with WeChat, with its steps and failures; a task that
 * asks the member to stay on a page for some time; and a link that can't be opened.
 */
import { defineTexts } from '@/utils/i18n'

// A caller passes the name of the task as {title} and the seconds that remain as {n}.
defineTexts({
  webviewPage: {
    title: ['微信一键登录', 'Log in with WeChat'],
    note: ['使用当前微信身份快速登录Pembrik，免填手机号', 'Use your WeChat account, without typing a number'],
    login: ['微信一键授权登录', 'Log in with WeChat'],
    loggingIn: ['正在登录…', 'Logging in…'],
    siteLogin: ['使用手机号 / 验证码登录', 'Log in with phone and code'],
    browse: ['暂不登录，继续浏览', 'Not now, keep browsing'],
    asking: ['正在唤起微信授权…', 'Asking WeChat…'],
    entering: ['正在登录Pembrik账号…', 'Opening your account…'],
    noCode: ['获取微信登录凭证失败', "WeChat didn't respond"],
    refused: ['微信登录失败', 'WeChat login failed'],
    done: ['登录成功，正在进入…', 'Logged in, one moment…'],
    loggedIn: ['登录成功', 'Logged in'],
    timeout: ['微信授权超时，请重试', 'WeChat took too long, please try again'],
    noWechat: ['这里不能用微信登录，请用手机号', 'WeChat login is not available here. Please use your phone number'],
    failed: ['登录失败，请重试', "That didn't work, please try again"],
    task: ['任务中 · {title}', 'Task: {title}'],
    taskLeft: ['任务中 · 还需 {n} 秒', 'Task: {n} seconds left'],
    taskDone: ['任务中 · 已满足浏览时长', 'Task: you stayed long enough'],
    copy: ['复制链接', 'Copy link'],
    copied: ['链接已复制', 'Link copied'],
    back: ['返回任务 ›', 'Back to task ›'],
    noPage: ['这个链接打不开', "This link can't be opened"],
    noPageNote: ['地址不完整，或不是网页', 'The address is not complete, or no web page'],
  },
})
