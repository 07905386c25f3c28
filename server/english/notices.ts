/** Beside news, and in the first messages of the sample member. */
export default {
  门店: 'Shop',
  系统: 'System',

  周末漫步开放报名: 'Sign up for the weekend walk',
  '沿运河走到拱宸桥，走完 4 站得 90 枚金蛋。': 'Along the canal to Gongchen Bridge. Reach all 4 stops and earn 90 gold eggs.',
}
