/** Pages that open without a session; an entry also opens all that lies beneath it. */

/** An expired session never sends the member from here to the login page. */
export const LOGIN_FREE_ROUTES = [
  'pages/trip/index',
  'pages/trip/routes',
  'pages/trip/route-detail',
  'pages/trip/stay',
  'pages/trip/search',
  'pages/trip/onboarding',
  'pages/trip/create',
  'pages/trip/mine',
  'pages/citywalk/detail',
  'pages/citywalk/spot',
  'pages/citywalk/food-shop',
  'pages/citywalk/food-brand',
  'pages/citywalk/index',
  'pages/home/index',
  'pages/launch/index',
]

export const PUBLIC_ROUTES = [
  ...LOGIN_FREE_ROUTES,
  'pages/guide/index',
  'pages/login/index',
  'pages/trip/login',
  'pages/user-extra/agreement',
  'pages/user/webview/index',
  // Who has forgotten the password cannot log in first.
  'pages/user/password',
  'pages/tab-task/index',
  'pages/tab-exchange/index',
  'pages/tab-community/index',
  'pages/tab-user/index',
  'pages/game',
  'pages/game-b',
  'pages/game-v3',
  'pages/game-extra',
  'pages/exchange/detail',
  // Friends open a gift before they are members.
  'pages/exchange/gift/receive',
  'pages/task/detail',
  'pages/brand/home',
  'pages/brand/webview',
  'pages/venue/brand',
  'pages/community/detail',
  'pages/community/product-detail',
  'pages/community/topic-detail',
  'pages-h5/scan',
]
