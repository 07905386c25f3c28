import { defineUniPages } from '@uni-helper/vite-plugin-uni-pages'

const tab = (area: string, text: string) => ({
  pagePath: `pages/${area}/index`,
  text,
  iconPath: `static/tab/${area}.png`,
  selectedIconPath: `static/tab/${area}-on.png`,
})

/** A mini program loads them while one looks at the tab. All that the tabs name may measure 2 MB together. */
const soon = (...areas: string[]) => ({ network: 'all' as const, packages: areas.map((area) => `pages/${area}`) })

/** Wider windows of a browser show the app as a column of this width. Phones are narrower. */
const COLUMN = 440

/** What all pages share. A page's own title and style stand in the page, in `definePage`. */
export default defineUniPages({
  easycom: { autoscan: false },
  globalStyle: {
    navigationBarTextStyle: 'black',
    navigationBarBackgroundColor: '#F5A623',
    backgroundColor: '#f5f5f5',
    h5: { maxWidth: COLUMN, rpxCalcMaxDeviceWidth: COLUMN, rpxCalcBaseDeviceWidth: COLUMN },
  },
  preloadRule: {
    'pages/tab-task/index': soon('task'),
    'pages/tab-exchange/index': soon('exchange', 'trade'),
    'pages/tab-community/index': soon('community'),
  },
  tabBar: {
    color: '#7A7E83',
    selectedColor: '#F5A623',
    backgroundColor: '#ffffff',
    borderStyle: 'white',
    height: '56px',
    iconWidth: '32px',
    spacing: '1px',
    fontSize: '10px',
    list: [
      tab('home', '首页'),
      tab('tab-task', '任务'),
      tab('tab-exchange', '兑换'),
      tab('tab-community', '社区'),
      tab('tab-user', '我的'),
    ],
  },
})
