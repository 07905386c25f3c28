/** Gold eggs from games that were played without a net come with the next show of the app. */
import { sendUnsentRounds } from '@/composables/useUnsentRounds'
import { onAppShow } from '@/utils/app-hooks'
import { onSessionSaved } from '@/utils/auth'

onAppShow(sendUnsentRounds)
onSessionSaved(sendUnsentRounds)
