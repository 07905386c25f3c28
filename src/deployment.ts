/**
 * What the operator fills in for a deployment. A line that is empty here is not shown in the app.
 * The legal texts are in pages/user-extra/lib/documents.ts.
 */
export const operator = {
  /** Who the app belongs to, at the foot of the about page. */
  owner: '© 2026 Velquor · Pembrik',
  businessEmail: 'business@velquor.example',
  servicePhone: '',
  website: 'https://velquor.example',
  /** Where merchants work at their desk. */
  merchantSite: '',
  appFilingNumber: '',
  websiteFilingNumber: '',
}

/** Where members compare hotels. The app only copies links to them; a site without an address has no button. */
export const hotelSites = {
  ctrip: 'https://m.ctrip.com',
  fliggy: '',
  amap: 'https://uri.amap.com',
}

/** Where one looks for a school that has no link of its own; its name goes behind the address. Without one there is no such row. */
export const schoolSearch = {
  admissions: 'https://gaokao.chsi.com.cn/sch/search.do?keyword=',
  encyclopedia: 'https://baike.baidu.com/item/',
}
