/** Whoever works for the brand takes codes right from its page. */
import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { parseStaffScanCode, staffApi } from '@/api/modules/staff'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { failureText } from '@/utils/platform'
import { scanCode } from '@/utils/scan-code'
import { mayOpen, readStaff } from '@/subjects/brands/staff-rights'

export const VERIFY_PAGE = '/pages/staff/verify'
const NOBODY = { is_staff: false, can_verify: false }

export function useStaffTools(brand: () => { staffBrandId: number; brandId: number }) {
  const staff = reactive({ ...NOBODY })
  /** Asked once for each brand and session. */
  let askedKey = ''

  function forget(): void {
    askedKey = ''
    Object.assign(staff, NOBODY)
  }

  async function check(): Promise<void> {
    const { staffBrandId } = brand()
    const token = getAccessToken()
    if (!staffBrandId || !token) return forget()
    const key = `${staffBrandId}:${token.slice(-16)}`
    if (key === askedKey) return
    askedKey = key
    try {
      const { isStaff, permissions } = readStaff(bodyOf(await staffApi.getStaffBrandProfile({ brand_id: staffBrandId })))
      if (key === askedKey) Object.assign(staff, { is_staff: isStaff, can_verify: mayOpen(permissions, VERIFY_PAGE) })
    } catch {
      if (key === askedKey) forget()
    }
  }

  async function scan(): Promise<void> {
    if (!staff.can_verify) return
    const { staffBrandId, brandId } = brand()
    try {
      const { result } = await scanCode('guest', { scanType: ['qrCode', 'barCode'] })
      const text = String(result ?? '').trim()
      const code = parseStaffScanCode(text) || text
      if (code) await openPage(pageUrl(VERIFY_PAGE, { code, brand_id: staffBrandId || brandId }), { missing: t('common.loadFailed') })
    } catch (error) {
      if (!failureText(error).includes('cancel')) showToast(t('venueBrandPage.scanInvalid'))
    }
  }

  return { staff, check, scan }
}
