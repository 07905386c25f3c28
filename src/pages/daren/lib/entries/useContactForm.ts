/** What a creator notes about somebody whom they work with. */
import { computed, reactive, ref } from 'vue'
import { contactApi, type ContactRecord } from '@/api/modules/contact'
import { t } from '@/utils/i18n'
import { isCallbackPhone } from '@/utils/phone'
import { requestKeys } from '@/utils/request-key'
import { contactOf } from './contact'
import { useEntryForm } from './useEntryForm'

/**
 * The one list of text fields: the blank form, the filling from a record and the body sent all
 * follow its keys, so a field added here reaches all three.
 */
const NOTES = { name: '', phone: '', company: '', position: '', wechat: '', email: '', address: '' }
const FIELDS = Object.keys(NOTES) as (keyof typeof NOTES)[]

export function useContactForm() {
  // Spread into a new object, so no form writes into the shared blanks. The flag stays apart
  // because the text fields are trimmed.
  const form = reactive({ ...NOTES, is_default: false })
  /** A number is not wrong while it is typed. */
  const isPhoneLeft = ref(false)

  const missing = computed(() => {
    if (!form.name.trim()) return 'darenContactAddPage.namePlaceholder'
    return form.phone.trim() ? undefined : 'darenContactAddPage.phonePlaceholder'
  })
  // An empty number is not wrong here; missing reports it instead.
  const isPhoneWrong = computed(() => !!form.phone.trim() && !isCallbackPhone(form.phone.trim()))

  const body = (avatar?: string) => ({
    ...(Object.fromEntries(FIELDS.map((name) => [name, form[name].trim()])) as typeof NOTES),
    is_default: form.is_default,
    ...(avatar && { avatar }),
  })

  const once = requestKeys()
  const entry = useEntryForm<ContactRecord>({
    name: 'contact',
    form,
    load: contactApi.getContact,
    list: contactApi.getContacts,
    fill(record) {
      const contact = contactOf(record)
      FIELDS.forEach((name) => (form[name] = contact[name]))
      form.is_default = contact.is_default
      return contact.avatar
    },
    // Runs when saving is tried, so from then on the number counts as left even if the cursor
    // never was. Missing fields are named before a malformed number.
    findProblem() {
      isPhoneLeft.value = true
      return missing.value ?? (isPhoneWrong.value ? 'darenContactAddPage.phoneInvalidToast' : undefined)
    },
    // Answers true whatever the API returned, since useEntryForm reads a false answer as not
    // saved. Only a rejected call makes the save fail.
    async send(id, picture) {
      await (id ? contactApi.updateContact(id, body(picture)) : contactApi.addContact(once(body(picture))))
      return true
    },
    remove: contactApi.deleteContact,
    removal: () => ({
      title: t('darenContactAddPage.deleteTitle'),
      note: t('darenContactAddPage.confirmDeleteContent', { name: form.name }),
    }),
  })

  return { entry, form, missing, isPhoneWrong, isPhoneLeft }
}
