import { requestClient } from '@/utils/request'

/** Referrals: who was invited, and what that earned. */
export const distributionApi = {
  getDistributionInviteInfo: () => requestClient.get('/distribution/invite-info'),
  getDistributionWithdrawList: (query?: object) => requestClient.get('/distribution/withdraw-list', query),
  getDistributionTeam: (query?: object) => requestClient.get('/distribution/team', query),
  getDistributionTeamStats: () => requestClient.get('/distribution/team-stats'),
}
