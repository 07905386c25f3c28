/** The code that a guest holds out, read with the camera: empty when none could be read, nothing when the staff member went back. */
import { showToast } from '@/utils/dialog'
import { failureText } from '@/utils/platform'
import { codeIn, scanCode } from '@/utils/scan-code'

export async function scanGuestCode(failed: string): Promise<string | undefined> {
  try {
    const { result } = await scanCode('guest', { scanType: ['qrCode', 'barCode'] })
    return codeIn(result)
  } catch (error) {
    if (failureText(error).includes('cancel')) return undefined
    showToast(failed)
    return ''
  }
}
