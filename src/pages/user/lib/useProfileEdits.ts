/** What the member types or turns before it is saved. Only what differs is sent. */
import { computed, reactive, ref } from 'vue'
import type { UserProfile } from '@/api/modules/user'
import type { Region } from '@/components/common/RegionPicker.vue'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { birthdayAt, birthdayColumns, birthdayIndex, GENDERS } from './profile'

const TEXTS = {
  nickname: { title: 'profilePage.editNickname', hint: 'profilePage.nicknamePlaceholder', max: 20 },
  signature: { title: 'userHome.editSigTitle', hint: 'profilePage.signaturePlaceholder', max: 60 },
  email: { title: 'profilePage.editEmail', hint: 'profilePage.emailPlaceholder', max: 100 },
} as const
type TextField = keyof typeof TEXTS
type Sheet = 'gender' | 'birthday' | 'region'

/**
 * `profile` has to be the object that `save` updates: the drafts here are compared with it and
 * never written to it.
 */
export function useProfileEdits(profile: UserProfile, save: (fields: UserProfile) => Promise<boolean>) {
  const editor = reactive({ field: 'nickname' as TextField, draft: '', isOpen: false, isSaving: false })
  const keptForm = useKeptForm()
  const sheet = ref<Sheet>()
  const index = ref<number[]>([])
  const days = birthdayColumns()
  /** Without a turn, the day that stands there is nobody's choice. */
  let isTurned = false

  const words = computed(() => TEXTS[editor.field])
  const columns = computed(() =>
    sheet.value === 'gender' ? [GENDERS.map(({ label }) => t(label))] : days.map((column) => column.map(String)),
  )

  // A missing field counts as empty text, so clearing what was never set is no change. The
  // comparison is strict, so the number 2 and the text `2` differ.
  const differs = (fields: UserProfile) =>
    Object.entries(fields).some(([name, value]) => value !== (profile[name as keyof UserProfile] ?? ''))

  /** A signature that was begun in place of this one, and not saved, stands there again; short lines begin anew. */
  function editText(field: TextField): void {
    const draft = profile[field] ?? ''
    // The stored text is part of the key, so words begun over one signature do not turn up after
    // it has been changed. The next line then puts the short fields back to what is stored.
    keptForm.begin(`${field}_${draft}`, editor, { draft })
    Object.assign(editor, { field, isOpen: true, ...(field !== 'signature' && { draft }) })
  }

  /** The dialog keeps the words until they are saved. */
  async function keepText(): Promise<void> {
    // The field is noted before the wait, so the save belongs to the field that was being edited
    // when it began.
    const { field, isSaving } = editor
    const text = editor.draft.trim()
    if (isSaving) return
    if (!text && field === 'nickname') return showToast(t('profilePage.nicknameNotEmpty'))
    if (text && field === 'email' && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)) return showToast(t('profilePage.emailFormatInvalid'))
    editor.isSaving = true
    // Evaluated from left to right, so `save` runs only when it is needed. An emptied email counts
    // as done without being sent, and the stored address stays.
    const isDone = (!text && field === 'email') || !differs({ [field]: text }) || (await save({ [field]: text }))
    editor.isSaving = false
    editor.isOpen = !isDone
    // Kept words are dropped only when done; after a failure they remain, like the open dialog.
    if (isDone) keptForm.forget()
  }

  function openSheet(name: Sheet): void {
    index.value =
      name === 'birthday'
        ? birthdayIndex(profile.birthday, days)
        : [
            Math.max(
              0,
              GENDERS.findIndex(({ value }) => value === profile.gender),
            ),
          ]
    // Each opening starts unturned, or a turn made in an earlier sheet would count as a choice in
    // this one.
    isTurned = false
    sheet.value = name
  }
  const closeSheet = () => void (sheet.value = undefined)
  function turn(next: number[]): void {
    index.value = next
    isTurned = true
  }

  function keepColumns(): void {
    // Worked out before the sheet is closed, because closing clears the name that tells gender
    // from birthday.
    const fields = sheet.value === 'gender' ? { gender: GENDERS[index.value[0]!]!.value } : { birthday: birthdayAt(index.value, days) }
    closeSheet()
    // Gender needs no turn, since the row that stands there may be the one that is meant. A
    // birthday needs one, and an empty date is never sent.
    if ((isTurned || 'gender' in fields) && fields.birthday !== '' && differs(fields)) save(fields)
  }
  // The district is stored as `area`, and the codes of the region are left out.
  function keepRegion({ province, city, district }: Region, isChosen: boolean): void {
    const fields = { province, city, area: district }
    if (isChosen && differs(fields)) save(fields)
  }

  return { editor, words, editText, keepText, sheet, index, columns, openSheet, closeSheet, turn, keepColumns, keepRegion }
}
