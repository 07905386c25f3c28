/** The props that a member owns, by kind, and wearing them. */
import { computed, ref } from 'vue'
import type { OwnedProp } from '@/api/modules/collections'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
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

export function useProps() {
  const kind = ref(ALL)
  /** What the last load brought, and of which kind that was. */
  const {
    record: heldProps,
    state,
    open,
  } = useRecord<{ kind: string; list: OwnedProp[] }, [kind: string]>(
    async (askedKind): Promise<{ kind: string; list: OwnedProp[] }> => {
      const list = await userApi.getMyProps(askedKind === ALL ? {} : { prop_type: askedKind })
      // An answer without a list is no empty one: what is held stays.
      return Array.isArray(list) ? { kind: askedKind, list } : (heldProps.value ?? { kind: askedKind, list: [] })
    },
    { failure: '加载道具失败:' },
  )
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

  const read = () => open(kind.value)

  function choose(next: string | number): void {
    kind.value = String(next)
    if (!isHeld.value) void read()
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
      await read()
    },
    { unsaid: (prop) => `myPropsPage.${actOn(prop)}Fail` },
  )

  return { kind, state, shown, isCounted, figures, isHeld, busy, read, choose, toggle }
}
