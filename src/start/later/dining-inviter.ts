/** A visitor who was invited to a restaurant may look around first, and log in anywhere. */
import { bindKeptInviters } from '@/composables/dining-inviter'
import { onSessionSaved } from '@/utils/auth'

/** By then whoever has logged in is back where they were: the page of the invitation tells of it itself. */
const BACK_MS = 3000
onSessionSaved(() => setTimeout(bindKeptInviters, BACK_MS))
