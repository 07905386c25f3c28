/** The member's own contact at customer service. Its code exists only at the host, and no credentials are set here. */
import { defineFamily } from '../family'

export default defineFamily({
  routes: {
    'GET /wework/bind-qrcode': ({ memberId }) => memberId && { already_bound: false, qr_image: '' },
  },
})
