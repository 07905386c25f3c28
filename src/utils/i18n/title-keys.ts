/** Pages whose title is a shared word; every other page has its own under `navPages`. */
export const NAV_TITLE_KEYS: Record<string, string> = {
  'pages/home/index': 'nav.home',
  'pages/tab-community/index': 'nav.community',
  'pages/tab-task/index': 'nav.task',
  'pages/tab-exchange/index': 'nav.exchange',
  'pages/tab-user/index': 'nav.user',
  'pages/user/settings': 'nav.settings',
  'pages/user/settings-system': 'nav.settingsSystem',
  'pages/user/personalization': 'nav.personalization',
}

export const titleKeyOf = (route: string): string => NAV_TITLE_KEYS[route] ?? `navPages.${route.replace(/\//g, '__')}`
