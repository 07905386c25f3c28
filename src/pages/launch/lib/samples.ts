import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  // Whoever opens the app for the first time is shown around after a moment.
  'pages/launch/index': [{ to: 'pages/guide/index' }],
}
