/** What the code of a shop leads to: a campaign to take part in, its small tasks, and what the guest gets for them. */
import type { hubApi } from '@/api/modules/hub'
import type { sceneApi } from '@/api/modules/scene'
import { answers, defineFamily, listPage } from '../../family'
import { completeModule, hubRecord, issueReward } from '../hub-tasks'
import { claimBenefits, joinScene, participationRecord, sceneAt, sceneRecord, sceneRow, type Guest, type Scene } from '../scenes'

export default defineFamily({
  routes: {
    'GET /hub/:id': answers<typeof hubApi.getHub>((call) => ({ data: hubRecord(call) })),
    'POST /hub/module/complete': answers<typeof hubApi.completeModule>(completeModule),
    'POST /hub/module/physical-verify-code': answers<typeof hubApi.issueVerifyCode>(issueReward),

    'POST /scene/scan': answers<typeof sceneApi.reportSceneScan>(({ db, memberId, input, now }) => {
      const scene = sceneAt(db, input.integer('qr_code_id', undefined, 0))
      if (!scene) return null
      return { campaign: sceneRecord(db, scene, joinScene(db, scene, memberId, now)) }
    }),
    'GET /scene/my-participations': answers<typeof sceneApi.getMyParticipations>(({ db, memberId, input }) =>
      listPage(
        db,
        `SELECT c.*, p.* FROM scene_participation p JOIN scene_campaign c ON c.id = p.campaign_id
        WHERE p.member_id = :memberId ORDER BY p.created_at DESC, p.id DESC`,
        { memberId },
        input.page(50),
        (row: Guest & Scene) => sceneRow(db, row),
      ),
    ),
    'GET /scene/participation/:id': answers<typeof sceneApi.getParticipation>(({ db, memberId, input, now }) =>
      participationRecord(db, memberId, input.id(), now),
    ),
    'POST /scene/claim-benefits': answers<typeof sceneApi.claimBenefits>(({ db, memberId, input, now }) => ({
      issued: claimBenefits(db, memberId, input.id('participation_id'), now),
    })),
  },
  spoken: {
    '/hub': 'header.title header.description modules.title modules.description reward discount coupon benefit closed_reason',
    '/scene': 'campaign_name campaign.name campaign.description benefits.label benefits.value closed_reason',
  },
})
