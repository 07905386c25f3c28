/** What a creator types about one account. */
import { computed, reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { darenCardApi, type DarenCard } from '@/api/modules/daren-card'
import { userApi } from '@/api/modules/user'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { creatorCardOf } from '@/subjects/creators/creator-card'
import { platformOf } from '@/subjects/creators/creator-platforms'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { resolveImageUrl } from '@/utils/server-address'
import { useEntryForm } from './useEntryForm'

/** Whichever comma is at hand. */
export const tagsOf = (text: string) =>
  text
    .split(/[,，]/)
    .map((tag) => tag.trim())
    .filter(Boolean)

/**
 * Supplies the card's own steps to useEntryForm, which runs loading, saving and removal; the page
 * gets both the fields and that shared entry.
 */
export function useCardForm() {
  const form = reactive({
    nickname: '',
    platform: '',
    url: '',
    followers: '',
    price: '',
    tagsInput: '',
    description: '',
    is_default: false,
  })

  // The checks run from nickname to platform to link, and the first gap wins. The same value is
  // returned to the page and stops a save through findProblem.
  const problem = computed(() => {
    if (!form.nickname.trim()) return 'darenCardAddPage.needNickname'
    if (!form.platform) return 'darenCardAddPage.needPlatform'
    return form.url.trim() ? undefined : 'darenCardAddPage.homeLinkPh'
  })

  // Turns typed text into what the API takes. Followers "12.9" become 12 while a price of "12.9"
  // stays 12.9; empty, unreadable or negative input becomes 0 in both. Without a picture the
  // avatar_url key is left out altogether.
  function body(avatar_url?: string) {
    // A platform that platformOf does not know has no label, so its raw value serves as the name.
    const { label } = platformOf(form.platform) ?? {}
    return {
      nickname: form.nickname.trim(),
      platform: form.platform,
      platform_name: label ? t(`darenCardAddPage.${label}`) : form.platform,
      card_url: form.url.trim(),
      fans_count: Math.max(0, Number.parseInt(form.followers, 10) || 0),
      is_default: Number(form.is_default),
      extra_data: {
        price: Math.max(0, Number.parseFloat(form.price) || 0),
        tags: tagsOf(form.tagsInput),
        description: form.description.trim(),
      },
      ...(avatar_url && { avatar_url }),
    }
  }

  // Made per form and not per send, so a second attempt at adding goes through the same instance.
  const once = requestKeys()
  const entry = useEntryForm<DarenCard>({
    name: 'creator_card',
    form,
    load: darenCardApi.getDarenCard,
    list: darenCardApi.listDarenCards,
    fill(record) {
      const { nickname, platform, card_url, fans_count, price, tags, description, is_default, avatar_url } = creatorCardOf(record)
      // Writes into the existing reactive object, because useEntryForm holds refs to its fields.
      // Tags are joined with the comma at which tagsOf splits them again.
      Object.assign(form, {
        nickname,
        platform,
        url: card_url,
        followers: textOf(fans_count),
        price: textOf(price),
        tagsInput: tags.join(','),
        description,
        is_default,
      })
      // useEntryForm's open stores this as the picture already on the server.
      return avatar_url
    },
    findProblem: () => problem.value,
    send(id, picture) {
      // Brands read it elsewhere, too.
      const card = body(resolveImageUrl(picture))
      // An empty id means a new card; only adding goes through once.
      return id ? darenCardApi.updateDarenCard(id, card) : darenCardApi.addDarenCard(once(card))
    },
    remove: darenCardApi.deleteDarenCard,
    removal: () => ({ title: t('darenCardAddPage.confirmDeleteTitle'), note: t('darenCardAddPage.confirmDeleteContent') }),
  })

  /** What the member is called here is a good beginning; what is typed meanwhile stays. */
  function introduce(member: unknown): void {
    const { nickname, nick_name, avatar, avatarUrl } = (member ?? {}) as Record<string, unknown>
    // Fills only what is still empty, so a late answer cannot overwrite typing.
    form.nickname ||= textOf(nickname, nick_name)
    entry.avatar.value ||= textOf(avatar, avatarUrl)
  }

  async function open(id?: string): Promise<void> {
    // The stored member is used before the first await, so a new card need not wait for the
    // network to show a name.
    if (!id) introduce(getStoredUserInfo())
    await entry.open(id)
    // A stored card must not have its blanks filled from the member's own profile.
    if (id) return
    // Asks the server only if a name or picture is still lacking and a token exists. A failed call
    // becomes undefined and the form stays as it is.
    if ((!form.nickname || !entry.avatar.value) && getAccessToken())
      introduce(bodyOf(await userApi.getUserInfoSilent().catch(() => undefined)))
  }

  return { entry, form, problem, open }
}
