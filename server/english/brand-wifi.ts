/** What the Wi-Fi of brands says. */
export default {
  '这个品牌还没有 Wi-Fi': 'This brand has no Wi-Fi yet',
  '连接门店 Wi-Fi': 'Joined the store Wi-Fi',
}
