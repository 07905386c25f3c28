import type { Samples } from '@tests/walk/pages'

export const samples: Samples = { 'pages/venue/brand/index': ['id=1', 'homepage_id=7', 'id=999'] }
