/** What stands beside news. */
export default {
  门店: 'Shop',
  系统: 'System',
}
