import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/activity/detail': ['id=2', 'id=6', 'id=8', 'id=999'],
  'pages/activity/lucky-wheel/index': ['', 'brandId=1', 'brandId=999'],
  'pages/activity/lucky-wheel/prizes': ['', 'recordId=101&needAddress=true'],
}
