/** A new post: what is written and chosen, and the way to the server. */
import { reactive, ref } from 'vue'
import { communityApi } from '@/api/modules/community'
import type { ContentRecord, RelatedItem } from '@/api/modules/content'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { choosePlace } from '@/utils/location/place'
import { requestKeys } from '@/utils/request-key'
import { reasonOr } from '@/utils/request'
import { getUgcSwitch, prepareImageForUpload } from '@/utils/ugc'
import { uploadImageFile } from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import { currentMember } from './member'
import { goLogIn } from './useTopicActions'

export const MOST_PICTURES = 9
export const MOST_LETTERS = 2000
export const MOST_TAGS = 5

/** A picture that has reached the server keeps its address for the next try. */
interface Picture {
  localPath: string
  url?: string
}

const emptyDraft = () => ({
  text: '',
  pictures: [] as Picture[],
  tags: [] as string[],
  place: '',
  related: undefined as RelatedItem | undefined,
})

type Failure = { errMsg?: string; message?: string; errno?: number; errCode?: number } | undefined

export function useComposer(onPublished: (post: ContentRecord) => unknown) {
  const draft = reactive(emptyDraft())
  const isOpen = ref(false)
  const isPublishing = ref(false)
  const publishSwitch = reactive({ on: true, notice: '' })
  let owner = currentMember()
  let once = requestKeys()

  /** A draft waits for the one who wrote it, and nobody else reads it. */
  function followMember(): void {
    const member = currentMember()
    if (member === owner) return
    isOpen.value = false
    if (!member) return
    if (owner) Object.assign(draft, emptyDraft())
    owner = member
  }

  async function isClosed(): Promise<boolean> {
    Object.assign(publishSwitch, await getUgcSwitch('community'))
    if (!publishSwitch.on) showToast(publishSwitch.notice || t('communityPage.publishDisabled'))
    return !publishSwitch.on
  }

  async function open(): Promise<void> {
    if (!getAccessToken()) return goLogIn()
    followMember()
    isOpen.value = !(await isClosed())
  }

  async function addPictures(): Promise<void> {
    const paths = await choosePictures(MOST_PICTURES - draft.pictures.length)
    draft.pictures.push(...paths.map((localPath) => ({ localPath })))
  }

  function addTag(text: string): void {
    const tag = text
      .trim()
      .replace(/^#+\s*/, '')
      .slice(0, 20)
    if (tag && !draft.tags.includes(tag) && draft.tags.length < MOST_TAGS) draft.tags.push(tag)
  }

  async function pickPlace(): Promise<void> {
    try {
      const { address, name } = await choosePlace()
      draft.place = address || name
    } catch (failure) {
      const { errMsg = '', errno, errCode } = failure as NonNullable<Failure>
      if (errMsg.includes('cancel')) return
      logger.error('[chooseLocation] fail:', JSON.stringify(failure))
      if (errMsg.includes('privacy') || (errno ?? errCode) === 112)
        return void uni.showToast({ title: t('communityPage.locationPrivacyNotice'), icon: 'none', duration: 3000 })
      const detail = errMsg.split(':').at(-1)?.trim() || t('communityPage.permissionDenied')
      uni.showToast({ title: t('communityPage.locationFailed', { detail }), icon: 'none', duration: 2500 })
    }
  }

  /** One after another; a picture that gets no address ends the attempt, so that no post appears without it. */
  async function uploadPictures(): Promise<string[]> {
    for (const picture of draft.pictures) {
      if (picture.url) continue
      const file = await prepareImageForUpload(picture.localPath, 'community')
      const { url, path, fullUrl } = await uploadImageFile(file, { scene: 'community' })
      picture.url = url || path || fullUrl
      if (!picture.url) throw new Error(t('common.uploadFailedRetry'))
    }
    return draft.pictures.map(({ url }) => url!)
  }

  async function publish(): Promise<void> {
    if (isPublishing.value || (await isClosed())) return
    if (!getAccessToken()) return goLogIn()
    const content = draft.text.trim()
    if (!content) return showToast(t('communityPage.enterContent'))

    let post: ContentRecord | undefined
    isPublishing.value = true
    uni.showLoading({ title: t('communityPage.publishing'), mask: true })
    try {
      const images = await uploadPictures()
      const { tags, place, related } = draft
      post = await communityApi.publishPost(
        once({ title: '', content, images, tags: [...tags], location: place, related_content: related ? JSON.stringify(related) : '' }),
      )
      once = requestKeys()
      uni.hideLoading()
      showToast(t('communityPage.publishSuccess'), { done: true })
      Object.assign(draft, emptyDraft())
      isOpen.value = false
    } catch (failure) {
      uni.hideLoading()
      logger.error('发布失败:', failure)
      showToast(reasonOr(failure, t('communityPage.publishFailed')))
    }
    isPublishing.value = false
    if (post) await onPublished(post)
  }

  return { draft, isOpen, isPublishing, publishSwitch, followMember, open, addPictures, addTag, pickPlace, publish }
}
