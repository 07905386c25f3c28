/** What an event on the track did, in words. */
import { t } from '@/utils/i18n'
import type { EventDetail } from './rules'
import './texts'

export const sayDetail = ({ key, n, name }: EventDetail): string => t(`flyingChessPage.${key}`, { n, name: name && t(name) })
