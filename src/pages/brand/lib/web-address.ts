/** Where the site shows a brand's page, or all brands: links bring any text as its number. */
import { siteRoot } from '@/utils/server-address'

export const brandWebAddress = (brandId = ''): string =>
  `${siteRoot}/h5web/brand${/^\d+$/.test(brandId) ? `/${brandId}` : ''}?from=miniprogram`
