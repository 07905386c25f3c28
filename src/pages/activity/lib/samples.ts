import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/activity/lucky-wheel/index': ['', 'brandId=1', 'brandId=999'],
  'pages/activity/lucky-wheel/prizes': ['', 'recordId=101&needAddress=true'],
}
