/** The member's own contact at customer service. Its code exists only at the host, and no credentials are set here. */
import type { serviceApi } from '@/api/modules/service'
import { answers, defineFamily, membersOnly } from '../../family'

export default defineFamily({
  routes: {
    'GET /wework/bind-qrcode': answers<typeof serviceApi.getContactCode>(membersOnly(() => ({ already_bound: false, qr_image: '' }))),
  },
})
