/** Distributors: their application, and what friends' orders bring. */
export default {
  '你还不是分销员，先申请加入吧': "You're not a distributor yet. Apply first.",
  好友下单的佣金: "Commission from a friend's order",
  '{name}买了「{=goods}」': '{name} bought "{goods}"',
  银行卡: 'Bank card',
  一级成员: 'Level 1',
  二级成员: 'Level 2',
  三级成员: 'Level 3',
  初级分销员: 'Junior distributor',
  中级分销员: 'Intermediate distributor',
  高级分销员: 'Senior distributor',
  '没有这个邀请码，核对一下，或者不填': "There's no such invite code. Check it, or leave it empty.",
  '微信号没有找到，核对后可以再申请一次。': "We couldn't find this WeChat ID. Check it and apply again.",
  分销申请没有通过: 'Your application as a distributor was not approved',
  '可以改一改，再申请一次。': 'You can change it and apply again.',
  你是分销员了: "You're a distributor now",
  '把链接发给朋友，他们买东西，你就有佣金。': 'Send your link to friends. You earn when they buy something.',
}
