/** Pictures, videos and recordings that members send. */
import { defineFamily, upload, type Call } from '../family'

const receive = ({ memberId, receiveFile }: Call) => memberId && receiveFile()

export default defineFamily({
  routes: {
    'POST /upload/image': upload(receive),
    'POST /community/upload/image': upload(receive),
  },
})
