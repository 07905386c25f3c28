/** Report cards, check-in and ordering at the table. */
export default {
  战报不存在: "This report card doesn't exist",
  '朋友请客，没有花钱': 'A friend treated you',
  '付了 ¥{cash}': 'Paid ¥{cash}',
  没有花钱: 'No money spent',
  '用了 {n} 枚金蛋': 'Used {n} {n:gold egg|gold eggs}',
  '余下的金蛋还能换 {n} 种好物': 'The eggs left buy {n} more {n:thing|things}',
  '再攒一些金蛋，就能换好物': 'A few more eggs and there is something to get',
  '离你最近的是{shop}，{n} 米': 'Nearest to you: {shop}, {n} m',
  '离你最近的是{shop}，{n} 公里': 'Nearest to you: {shop}, {n} km',
  '够换的里头最好的：{name}': 'The best within reach: {name}',
}
