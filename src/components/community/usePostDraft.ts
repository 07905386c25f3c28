/** A new post: what is written and chosen, and the way to the server. */
import { reactive, ref } from 'vue'
import './texts'
import { bodyOf } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import type { ContentRecord, RelatedItem } from '@/api/modules/content'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { choosePlace } from '@/utils/location/place'
import { openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { reasonOr, whileLoading } from '@/utils/request'
import { getUgcSwitch, prepareImageForUpload } from '@/subjects/community/ugc'
import { uploadImageFile } from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import { addPost } from './feed-cache'

const say = textsOf('communityPage')

export const MOST_PICTURES = 9
export const MOST_TAGS = 5
/** What the server takes at most. */
export const POST_MAX_LENGTH = 10000
const LONGEST_PLACE = 100

/** A picture that has reached the server keeps its address for the next try. */
export interface DraftPicture {
  localPath: string
  url?: string
}

const emptyDraft = () => ({
  title: '',
  text: '',
  pictures: [] as DraftPicture[],
  tags: [] as string[],
  categoryId: 0,
  /** Holds words of the machine. */
  isTitleAssisted: false,
  isTextAssisted: false,
  place: '',
  latitude: undefined as number | undefined,
  longitude: undefined as number | undefined,
  related: undefined as RelatedItem | undefined,
})

type Failure = { errMsg?: string; message?: string; errno?: number; errCode?: number } | undefined

/** Some servers answer with its number alone, or not at all: then only a new look at the feed shows it. */
export const isWholePost = (post: Partial<ContentRecord>): post is ContentRecord => !!post.id && post.content !== undefined

/** `onPublished` gets the new post where the server answers with it. `scene` tells the server what the pictures are for. */
export function usePostDraft(onPublished: (post: Partial<ContentRecord>) => unknown, scene = 'community') {
  const draft = reactive(emptyDraft())
  const isPublishing = ref(false)
  const publishSwitch = reactive({ on: true, notice: '' })
  let once = requestKeys()

  const clear = () => void Object.assign(draft, emptyDraft())

  /** What was written under this name before stands there again. Once published it is empty, and that is kept as well. */
  const keptForm = useKeptForm('pictures')
  const keep = (name: string) => keptForm.keep(name, draft, ...(Object.keys(draft) as (keyof typeof draft)[]))

  async function askSwitch(): Promise<boolean> {
    Object.assign(publishSwitch, await getUgcSwitch('community'))
    return publishSwitch.on
  }

  /** Says why when nothing can be posted at the moment. */
  async function isClosed(): Promise<boolean> {
    if (await askSwitch()) return false
    showToast(publishSwitch.notice || say('publishDisabled'))
    return true
  }

  async function addPictures(): Promise<void> {
    const room = MOST_PICTURES - draft.pictures.length
    if (room <= 0) return showToast(say('picturesFull', { n: MOST_PICTURES }))
    const paths = await choosePictures(room)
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
      const { address, name, latitude, longitude } = await choosePlace()
      Object.assign(draft, { place: (address || name).slice(0, LONGEST_PLACE), latitude, longitude })
    } catch (failure) {
      const { errMsg = '', errno, errCode } = failure as NonNullable<Failure>
      if (errMsg.includes('cancel')) return
      logger.error('[chooseLocation] fail:', JSON.stringify(failure))
      if (errMsg.includes('privacy') || (errno ?? errCode) === 112)
        return void uni.showToast({ title: say('locationPrivacyNotice'), icon: 'none', duration: 3000 })
      const detail = errMsg.split(':').at(-1)?.trim() || say('permissionDenied')
      uni.showToast({ title: say('locationFailed', { detail }), icon: 'none', duration: 2500 })
    }
  }

  const leavePlace = () => void Object.assign(draft, { place: '', latitude: undefined, longitude: undefined })

  /** One after another; a picture that gets no address ends the attempt, so that no post appears without it. */
  async function uploadPictures(): Promise<string[]> {
    for (const picture of draft.pictures) {
      if (picture.url) continue
      const file = await prepareImageForUpload(picture.localPath, 'community')
      const { url, path, fullUrl } = await uploadImageFile(file, { scene, formData: { type: 'community' } })
      picture.url = url || path || fullUrl
      if (!picture.url) throw new Error(t('common.uploadFailedRetry'))
    }
    return draft.pictures.map(({ url }) => url!)
  }

  async function send(content: string): Promise<ContentRecord> {
    const images = await uploadPictures()
    const { title, tags, categoryId, isTitleAssisted, isTextAssisted, place, latitude, longitude, related } = draft
    return communityApi.publishPost(
      once({
        title: title.trim(),
        content,
        images,
        tags: [...tags],
        location: place,
        related_content: related ? JSON.stringify(related) : '',
        ...(categoryId > 0 && { category_id: categoryId }),
        ...((isTitleAssisted || isTextAssisted) && { is_ai_generated: true }),
        ...(latitude && longitude && { latitude, longitude }),
      }),
    )
  }

  async function attempt(): Promise<Partial<ContentRecord> | undefined> {
    if (await isClosed()) return undefined
    if (!getAccessToken()) return void openLogin()
    const content = draft.text.trim()
    if (!content) return void showToast(say('enterContent'))
    try {
      const post: Partial<ContentRecord> = bodyOf(await whileLoading(say('publishing'), () => send(content)))
      once = requestKeys()
      showToast(say('publishSuccess'), { done: true })
      clear()
      if (isWholePost(post)) addPost(post)
      return post
    } catch (failure) {
      logger.error('发布失败:', failure)
      return void showToast(reasonOr(failure, say('publishFailed')))
    }
  }

  async function publish(): Promise<void> {
    if (isPublishing.value) return
    isPublishing.value = true
    const post = await attempt()
    isPublishing.value = false
    if (post) await onPublished(post)
  }

  return { draft, isPublishing, publishSwitch, askSwitch, isClosed, keep, clear, addPictures, addTag, pickPlace, leavePlace, publish }
}
