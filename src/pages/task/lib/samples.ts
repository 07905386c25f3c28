import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/task/detail': ['id=1', 'id=20'],
  'pages/task/complete': ['id=15', 'id=9'],
  'pages/task/ad-watch/index': ['task_id=18'],
  'pages/task/comment': ['id=1'],
  'pages/task/submit': ['taskId=15', 'taskId=1'],
  'pages/task/review-form': ['store_id=1', 'brand_id=7'],
  'pages/task/appeal': ['taskId=16&recordId=8', ''],
  'pages/task/survey': ['taskId=1', ''],
  'pages/task/result': ['', 'result=fail'],
  'pages/task/exchange': ['', 'merchant_id=1'],
  'pages/task/square': ['', 'brand_id=1'],
  'pages/task/progress': ['id=15'],
  'pages/task/brand': ['', 'brand_id=1', 'brand_id=7&homepage_id=7&scene_code=cold_start'],
}
