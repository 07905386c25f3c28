/** The digits of a code, typed on the page's own keys: eight on a coupon, twelve on a voucher or a pickup. */
import { computed, ref } from 'vue'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'

const LENGTHS = [8, 12]
const [SHORT, LONG] = LENGTHS as [number, number]
export const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', 'del', '0', 'ok']

/** `use` gets a whole code. */
export function useCodeEntry(use: (code: string) => unknown) {
  const code = ref('')
  const hasStarted = ref(false)
  const boxes = computed(() => Array.from({ length: code.value.length > SHORT ? LONG : SHORT }, (_, index) => code.value[index] ?? ''))
  const activeBox = computed(() => (hasStarted.value ? Math.min(code.value.length, boxes.value.length - 1) : -1))

  function press(key: string): void {
    hasStarted.value = true
    if (key === 'del') code.value = code.value.slice(0, -1)
    else if (key !== 'ok') code.value += code.value.length < LONG ? key : ''
    else if (LENGTHS.includes(code.value.length)) use(code.value)
    else showToast(t('verifyPage.codeIncomplete'))
  }

  return { code, boxes, activeBox, press }
}
