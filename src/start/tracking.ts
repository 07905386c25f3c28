import '@/utils/analytics'
import '@/utils/channel'
