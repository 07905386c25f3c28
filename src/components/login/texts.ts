import { defineTexts } from '@/utils/i18n'

/** Logging in, wherever a page offers it. */
defineTexts({
  loginPage: {
    phonePh: ['手机号', 'Phone number'],
    codePh: ['6 位验证码', '6-digit code'],
    accountPh: ['手机号或邮箱', 'Phone or email'],
    pwdPh: ['密码', 'Password'],
    showPwd: ['显示密码', 'Show the password'],
    hidePwd: ['隐藏密码', 'Hide the password'],
    getCode: ['获取验证码', 'Get code'],
    resendIn: ['{n} 秒后重发', 'Again in {n} s'],
    forgotPwd: ['忘记密码', 'Forgot it?'],
    agreePrefix: ['我已阅读并同意', 'I have read and accept the '],
    userAgreement: ['《用户协议》', 'user agreement'],
    agreeAnd: ['和', ' and the '],
    privacyPolicy: ['《隐私政策》', 'privacy policy'],
    agreeRequiredToast: ['请先勾选同意用户协议和隐私政策', 'Please accept the agreement and the policy first'],
  },
})
