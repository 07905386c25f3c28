/** What the service desk of a brand refuses. Its answers are written in both languages where they are made. */
export default {
  写点什么再发: 'Write something first',
}
