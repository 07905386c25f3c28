import { defineTexts, type TextBlock } from '@/utils/i18n'

const VOICE_ERRORS: TextBlock = {
  'no-env': ['当前环境不支持语音识别（请在微信小程序内使用）', 'Voice input works only in the WeChat mini program'],
  'no-plugin': [
    '语音识别插件未启用：需在小程序后台添加「同声传译」插件',
    "Voice input isn't set up: the mini program lacks its speech plugin",
  ],
  'no-permission': ['需要麦克风权限，请在弹出的提示里选择“允许”', 'The microphone is needed. Please choose "Allow" when asked'],
  'not-started': [
    '识别没能启动：请确认麦克风权限已允许、且小程序隐私保护指引里已声明“麦克风”',
    "Listening didn't start. Please check that the microphone is allowed, and declared in the mini program's privacy guide",
  ],
  'empty-result': ['没听清，再说一次试试', "I didn't catch that. Please say it again"],
  '-30001': ['录音接口出错，请重试', 'The recording failed, please try again'],
  '-30002': ['录音被中断（可能去了后台）', 'The recording was interrupted'],
  '-30003': ['音频传输失败，请检查网络后重试', 'Your voice was not sent. Check your connection and try again'],
  '-30004': ['识别结果查询失败，请重试', 'No words came back, please try again'],
  '-30005': ['识别服务忙，请稍后重试', 'Voice input is busy, please try again later'],
  '-30006': ['识别超时，说得短一点再试', 'That took too long. Try a shorter sentence'],
  '-30007': ['识别启动参数错误', "Listening couldn't start this way"],
  '-30008': ['网络请求失败，请检查网络', 'Check your connection and try again'],
  '-30009': ['鉴权失败', 'Voice input was refused'],
  '-30010': ['鉴权网络失败，请检查网络', 'Check your connection and try again'],
  '-30011': ['正在识别中，请先等这次结束', 'Still listening. Please wait until it is done'],
  '-30012': ['当前没有进行中的识别', 'Nothing is being recorded'],
  '-30013': ['未知错误，请重试', 'Something went wrong, please try again'],
  '-40001': ['说话太频繁，歇一下再试', 'Too many in a row, please wait a moment'],
}

defineTexts({
  voiceErrors: VOICE_ERRORS,
  voiceInput: {
    failed: ['识别失败：{reason}', 'Not recognised: {reason}'],
    unknown: ['未知错误', 'unknown error'],
    startFailed: ['启动识别失败：{reason}', "Listening didn't start: {reason}"],
    trail: ['（绑定轨迹：{steps}）', ' (steps: {steps})'],
    micTitle: ['需要麦克风权限', 'Microphone needed'],
    micNote: [
      '语音输入需要「录音」权限，点“去设置”打开后即可使用，也可继续用键盘输入。',
      'Allow recording in the settings to speak instead of typing. The keyboard works as before.',
    ],
    toSettings: ['去设置', 'Settings'],
    keyboard: ['用键盘', 'Type'],
  },
})
