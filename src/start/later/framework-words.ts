// #ifdef H5
/** Lists to choose from and pickers have buttons of the framework, which would speak the browser's language. */
import { useI18n } from '@dcloudio/uni-h5'
import { watch } from 'vue'
import { currentLocale } from '@/utils/i18n'

watch(currentLocale, (locale) => useI18n().setLocale(locale), { immediate: true })
// #endif
