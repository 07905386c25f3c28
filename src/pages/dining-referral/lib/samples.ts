import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/dining-referral/invite': ['merchant_id=7', 'merchant_id=13&invite_code=EGG002', ''],
  'pages/dining-referral/commission': ['merchant_id=7', ''],
  'pages/dining-referral/records': ['merchant_id=7', 'merchant_id=7&status=4'],
  'pages/dining-referral/invitees': ['merchant_id=7', 'merchant_id=1'],
}
