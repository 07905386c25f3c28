import utils from '@dcloudio/uni-cli-shared/dist/utils.js'

/** "/" and "-" stay apart: the framework itself gives "coupon/detail" and "coupon-detail" one name, and then no page loads. */
export const pageName = (path: string) => path.replace(/\W/g, (sign) => (sign === '/' ? '_' : `$${sign.charCodeAt(0)}`))

/** The web app's list of pages is written with these names. */
export function tellPagesApart(): void {
  utils.normalizeIdentifier = pageName
}
