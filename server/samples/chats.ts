/** What the first two members have written to each other. */
const HOUR = 3600_000
/** What 阿栗 has exchanged. */
const TEAPOT = 6

const SAMPLES: [by: 1 | 2, hoursAgo: number, words: string][] = [
  [2, 17, '周末去拱宸桥喝茶吗？'],
  [1, 16.98, '去！顺便把那只茶壶换回来'],
  [2, 2, '我看了一眼，还有货'],
  [2, 1.99, ''],
  [1, 1.9, '还差一点点，再攒两天'],
]

export const chatRows = (now: number) => ({
  chat: [{ id: 1, member_id: 1, peer_id: 2, brand_id: 0 }],
  chat_message: SAMPLES.map(([by, hoursAgo, content]) => {
    const created_at = now - hoursAgo * HOUR
    const thing = content ? { msg_type: 'text', extra: {} } : { msg_type: 'exchange', extra: { id: TEAPOT } }
    return { chat_id: 1, sender_id: by, side: by - 1, content, ...thing, read_at: created_at, created_at }
  }),
})
