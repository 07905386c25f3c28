/** Pictures, videos and recordings that members send. */
import { defineFamily, upload, type Call } from '../../family'

const receive = ({ receiveFile }: Call) => receiveFile()

export default defineFamily({
  routes: {
    'POST /upload/image': upload(receive),
    'POST /community/upload/image': upload(receive),
  },
})
