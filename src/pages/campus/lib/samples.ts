import type { Samples } from '@tests/walk/pages'

/** Verified, working for the partner, waiting, refused, and whose time is over. */
const student = { query: '', user: '13800000009' }
const staff = { query: '', user: '13800000002' }
const [waiting, refused, former] = ['12', '10', '07'].map((end) => ({ query: '', user: `138000000${end}` }))

export const samples: Samples = {
  'pages/campus/home': ['', student, staff, waiting!, refused!],
  'pages/campus/verify': ['', 'univ_key=canal&name=%E8%BF%90%E6%B2%B3%E5%A4%A7%E5%AD%A6', student, waiting!, refused!, former!],
}
