/** When the owner of a shop leaves for good. */
export default {
  '「{name}」的店铺关了，付过的已退回。': 'The shop of "{name}" has closed. What you paid was returned.',
  '「{name}」的店铺关了。': 'The shop of "{name}" has closed.',
  次卡不能再用了: 'Your punch card has ended',
  '「{name}」的店铺关了，没用完的次数已退回。': 'The shop of "{name}" has closed. What your open uses had cost was returned.',
  '「{title}」的店铺关了，{count} 枚金蛋已到账，只能用来兑换。':
    'The shop of {title} has closed. You got its {count} gold {count:egg|eggs}, to spend, not to withdraw.',
  '客人还有场地费没付，先结账或取消，再注销账号':
    'Guests still owe you for tables or rooms. Take the money or cancel it, then delete your account',
  '这家店已经关了，没有人能再看了': 'This shop has closed, so nobody can look at it again',
  '顾客到店充的储值还没用完，等他们花完再注销账号':
    'Guests still have stored value that they paid at your counter. Delete your account once they have spent it',
  '顾客有一单只付了一部分，先收齐或取消，再注销账号':
    "A guest's order is paid only in part. Take the rest or cancel it, then delete your account",
  '顾客付过的菜还没上桌，上菜后再注销账号': 'Guests still wait for dishes that they paid for. Delete your account once they are served',
}
