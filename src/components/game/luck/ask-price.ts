/**
 * Asks before a try at one's luck takes many gold eggs: people tap just to have a look. Smaller sums go through at once.
 *   if (!(await agreesToPay(box.price))) return
 */
import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import './texts'

const ASKS_FROM = 100

export const agreesToPay = async (eggs: number): Promise<boolean> =>
  eggs < ASKS_FROM ||
  confirmDialog({
    title: t('luckStage.askPrice', { n: eggs }),
    note: t('luckStage.askNote'),
    yes: t('luckStage.pay'),
    no: t('luckStage.keep'),
  })
