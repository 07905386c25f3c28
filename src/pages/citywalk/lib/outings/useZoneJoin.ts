/** A business applies for a place in quarters of the walks. */
import { computed, reactive, ref, toRef, toRefs } from 'vue'
import { orMissing } from '@/api/helpers'
import { cityArchiveApi } from '@/api/modules/city-archive'
import { citywalkApi, type CitywalkZone } from '@/api/modules/citywalk'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { noticeDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { goBackOr } from '@/utils/navigation'
import { isMobile } from '@/utils/phone'
import { reasonOr } from '@/utils/request'
import { uploadImageSimple } from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import { useLoginFirst } from '../quarters/login-first'
import { quarterIn } from '../quarters/quarter-record'
import './texts-join'

export const sayOfJoin = textsOf('zoneJoin')
const say = sayOfJoin

export const JOIN_MODULES = ['hotel', 'food', 'retail', 'task', 'service'] as const
export const SUBJECT_TYPES = ['company', 'trader', 'person'] as const
const WITH_CATEGORY: string[] = ['food', 'retail']
const MOST_PHOTOS = 6
type Zone = Pick<CitywalkZone, 'zone_key' | 'name'>

/** One whose name did not load is applied for all the same. */
async function linkedZone(key: string): Promise<Zone | undefined> {
  try {
    const zone = quarterIn(await orMissing(citywalkApi.getZone(key)))
    return zone && { zone_key: zone.zone_key, name: zone.name }
  } catch {
    return { zone_key: key, name: say('linkedZone') }
  }
}

/** Each that does not arrive is told, and the others go on. */
function usePhotos(mayAct: () => boolean) {
  const images = ref<string[]>([])
  const { busy: isSending, run: add } = useAction(async () => {
    if (!mayAct()) return
    for (const file of await choosePictures(MOST_PHOTOS - images.value.length)) {
      let problem = ''
      const address = await uploadImageSimple(file, { category: 'citywalk_join' }).catch((error: unknown) => {
        problem = reasonOr(error, '')
        return ''
      })
      if (address) images.value = [...images.value, address]
      else showToast(problem || say('uploadFailed'))
    }
  })
  const remove = (index: number) => {
    images.value = images.value.filter((_, at) => at !== index)
  }
  return reactive({ images, most: MOST_PHOTOS, tip: '', isSending, add, remove })
}

export function useZoneJoin() {
  const module = ref<(typeof JOIN_MODULES)[number]>('food')
  /** Its place in the list. */
  const subject = ref(0)
  const form = reactive({ subject_name: '', license_no: '', contact: '', mobile: '', address: '', category: '', intro: '' })
  const zones = ref<Zone[]>([])
  const loginFirst = useLoginFirst()
  const mayAct = () => loginFirst(say('login'))
  const photos = usePhotos(mayAct)
  const keptForm = useKeptForm()
  const { isHere } = usePageTimers()
  const typed = reactive({ ...toRefs(form), subject, images: toRef(photos, 'images') })
  keptForm.keep('zone_join', typed, ...(Object.keys(typed) as (keyof typeof typed)[]))
  const hasCategory = computed(() => WITH_CATEGORY.includes(module.value))

  const toggleZone = ({ zone_key, name }: Zone) => {
    const others = zones.value.filter((zone) => zone.zone_key !== zone_key)
    zones.value = others.length < zones.value.length ? others : [...others, { zone_key, name }]
  }
  /** A link may name quarters, with "," between them. Those that the server does not know are left out. */
  async function open(query: { module?: string; zone?: string }): Promise<void> {
    module.value = JOIN_MODULES.find((name) => name === query.module) ?? 'food'
    const keys = (query.zone ?? '')
      .split(',')
      .map((key) => key.trim())
      .filter(Boolean)
    const linked = await Promise.all(keys.map(linkedZone))
    const chosen = zones.value.map(({ zone_key }) => zone_key)
    zones.value = [...linked.flatMap((zone) => (zone && !chosen.includes(zone.zone_key) ? zone : [])), ...zones.value]
  }

  const problem = computed(() => {
    if (!form.subject_name.trim()) return 'noSubject'
    if (!isMobile(form.mobile.trim())) return 'wrongMobile'
    return zones.value.length ? '' : 'noZones'
  })
  const { busy, run: submit } = useAction(
    async () => {
      if (problem.value) return showToast(say(problem.value))
      if (!mayAct()) return
      await cityArchiveApi.apply({
        ...form,
        mobile: form.mobile.trim(),
        module: module.value,
        subject_type: subject.value + 1,
        zone_keys: zones.value.map(({ zone_key }) => zone_key),
        image_urls: photos.images,
      })
      keptForm.forget()
      if ((await noticeDialog({ title: say('sent'), note: say('sentNote') })) && isHere()) goBackOr('/pages/citywalk/mine?tab=join')
    },
    { unsaid: 'zoneJoin.failed' },
  )

  return { module, subject, form, zones, photos, hasCategory, toggleZone, open, problem, busy, submit }
}
