/** Pictures, videos and recordings that members send. */
import { defineFamily, membersOnly, upload } from '../family'

const receive = membersOnly(({ receiveFile }) => receiveFile())

export default defineFamily({
  routes: {
    'POST /upload/image': upload(receive),
    'POST /community/upload/image': upload(receive),
  },
})
