/** The props that a member owns, by kind, and wearing them. */
import { computed, ref } from 'vue'
import type { OwnedProp } from '@/api/modules/collections'
import { userApi } from '@/api/modules/user'
import { beside, useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { propKindOf } from '@/subjects/eggs/prop-kinds'

const say = textsOf('myPropsPage')

export const ALL = 'all'

export function kindName({ prop_type }: Pick<OwnedProp, 'prop_type'>): string {
  const { word } = propKindOf(prop_type)
  return word ? say(`type${word}`) : prop_type || say('propGeneric')
}

/** What the last load brought, and of which kind that was. */
interface HeldProps {
  kind: string
  list: OwnedProp[]
}

export function useProps() {
  const kind = ref(ALL)
  async function load(): Promise<HeldProps> {
    const askedKind = kind.value
    const list = await userApi.getMyProps(askedKind === ALL ? {} : { prop_type: askedKind })
    // Another kind was chosen meanwhile.
    if (![ALL, kind.value].includes(askedKind)) return load()
    // An answer without a list is no empty one: what is held stays.
    return Array.isArray(list) ? { kind: askedKind, list } : (heldProps.value ?? { kind: askedKind, list: [] })
  }
  const { record: heldProps, state, open: read } = useRecord(load, { failure: '加载道具失败:' })
  const list = computed(() => heldProps.value?.list ?? [])
  /** Whether what is held has all of the chosen kind. */
  const isHeld = computed(() => !!heldProps.value && [ALL, kind.value].includes(heldProps.value.kind))
  const shown = computed(() => list.value.filter(({ prop_type }) => kind.value === ALL || prop_type === kind.value))
  /** Unknown until the first answer. */
  const isCounted = computed(() => !!heldProps.value)
  const figures = computed(() => ({
    all: list.value.length,
    equipped: list.value.filter(({ is_equipped }) => is_equipped).length,
    types: new Set(list.value.map(({ prop_type }) => prop_type)).size,
  }))

  function choose(next: string | number): void {
    kind.value = String(next)
    if (isHeld.value) return
    // Props of another kind are none of this one, not even while it loads.
    heldProps.value = undefined
    void read()
  }

  const actOn = ({ is_equipped }: OwnedProp) => (is_equipped ? 'unequip' : 'equip')
  const { busy, run: toggle } = useAction(
    async (prop: OwnedProp) => {
      const act = actOn(prop)
      const isSure = await confirmDialog({
        title: say(`${act}ConfirmTitle`),
        note: say(`${act}Confirm`, { name: prop.prop_name }),
        yes: say(act),
        no: t('common.cancel'),
      })
      if (!isSure) return
      await (act === 'unequip' ? userApi.unequipProp(prop.id) : userApi.equipProp(prop.id))
      showToast(say(`${act}Success`), { done: true })
      // What else has changed by it, the server knows. Without its list the page shows what was done.
      if (heldProps.value)
        heldProps.value = {
          ...heldProps.value,
          list: list.value.map((one) => (one.id === prop.id ? { ...one, is_equipped: act === 'equip' } : one)),
        }
      beside(read)
    },
    { unsaid: (prop) => `myPropsPage.${actOn(prop)}Fail` },
  )

  return { kind, state, shown, isCounted, figures, isHeld, busy, read, choose, toggle }
}
