/*
 * Posts are written, liked, deleted and hidden, each time with a look at what a reader gets to
 * see. In the first road two phones share one post: the writer sees the like, and the reader
 * learns of the deletion. The second road hides an author from one reader.
 */
import type { Road } from './lib/world'

export default {
  async 'write a post, be liked, and take it back'(world) {
    const writer = await world.member()
    await writer.open('/pages/community/content/post')
    await writer.fill('添加标题', '河边的 a<b & c')
    // Tags, a line break and a full-width comma: the text must be shown as written, with <b> as
    // plain letters.
    await writer.fill('分享你的心得', '第一行 <b>不粗</b>\n第二行,还有')
    await writer.photograph('图片')
    await writer.tap('分类')
    await writer.tap('日常')
    await writer.tap('AI辅助')
    await writer.tap('智能润色')
    await writer.tap('发布')
    // The new post takes the editor's place.
    await writer.see('河边的 a<b & c')
    await writer.see(/第一行 <b>不粗<\/b>/)
    await writer.see('.gallery')

    const reader = await world.member()
    await reader.open('/pages/community/content/index')
    await reader.tap('河边的 a<b & c')
    await reader.tap('.like')
    await reader.see('1', '.acts')

    await writer.open('/pages/tab-community/index')
    await writer.tap('河边的 a<b & c')
    await writer.see('1', '.acts')
    await writer.tap('.more')
    await writer.tap('删除')
    await writer.see('已删除')
    // The reader's page still shows the deleted post, so the tap has to be answered with a message
    // instead of a like.
    await reader.tap('.like')
    await reader.see('这条动态已经不在了')
  },

  async 'stop reading somebody'(world) {
    const reader = await world.member()
    await reader.open('/pages/tab-community/index')
    await reader.tap('下班绕了一小段路，刚好赶上日落。湖边的长椅还空着一半，给你们留的。')
    await reader.tap('.more')
    await reader.tap('屏蔽该作者')
    await reader.tap('屏蔽')
    await reader.see('已屏蔽，内容已移除')
    await reader.see('新到了一批旧地图。周六下午三点，老店长讲讲这座城从前的河。')
    // Hiding must hold for the address of a post too, not just for the list.
    await reader.open('/pages/community/detail?id=1')
    await reader.see('这条动态已经不在了')
  },
} satisfies Record<string, Road>
