/** Dishes for gold eggs, and set meals. */
export default {
  '「{name}」你还有 {count} 份没吃，吃了再换': 'You still have {count} of {name}. Enjoy them first',
  这道菜刚刚换完了: 'This dish has just run out',
  买好的套餐不能在这里取消: "A set meal that is paid for can't be cancelled here",
  '这道菜已经用掉了，不能取消': "This dish has been used and can't be cancelled",
  金蛋已退回: 'Your gold eggs are back',
  '「{name}」的店铺关了，金蛋已退回。': 'The shop of {name} has closed. Your gold eggs are back.',
  '「{name}」30 天没有用，{n} 枚金蛋退回来了。': '{name} was not used for 30 days. {n} gold eggs are back.',
  这份套餐已经下架: 'This set meal is no longer on sale',
  这份套餐请打电话或到店订: 'Please order this set meal by phone or in the store',
  '「{name}」的店铺关了，¥{n} 会原路退回。': 'The shop of {name} has closed. ¥{n} will be refunded the way you paid.',
}
