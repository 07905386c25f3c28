/** What comes online, and how to use it. */
export default {
  兑换码: 'Code to exchange',
  装扮道具: 'Prop',
  激活码: 'Code',
  复制激活码和密码: 'Copy the code and the password',
  到商家的应用或网站里兑换: "Exchange them in the shop's app or on its website",
  兑换好就能用了: "That's it",
  '激活码只能兑换一次，不要告诉别人。': 'The code works once. Keep it to yourself.',
  '打开“我的道具”': 'Open "My props"',
  '选中它，点“佩戴”': 'Choose it and tap "Wear"',
  '谢谢你的心意。': 'Thank you for your kindness.',
}
