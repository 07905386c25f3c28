/** What members and brands did on the square; it stands between two names. */
export default {
  换到了: 'got',
  分享了: 'shared',
  聊起了: 'talks about',
}
