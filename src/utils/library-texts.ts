/** Lets the words of the library's calendars, pickers and uploads follow the app's language. Pages with such parts import this. */
import { watch } from 'vue'
import { Locale } from 'wot-design-uni/locale'
import english from 'wot-design-uni/locale/lang/en-US'
import { currentLocale, ENGLISH } from './i18n'

Locale.add({ [ENGLISH]: english })
watch(currentLocale, (code) => Locale.use(code), { immediate: true })
