import type { Road } from './lib/world'

export default {
  async 'write a post, be liked, and take it back'(world) {
    const writer = await world.member()
    await writer.open('/pages/community/content/post')
    await writer.fill('添加标题', '河边的 a<b & c')
    await writer.fill('分享你的心得', '第一行 <b>不粗</b>\n第二行,还有')
    await writer.tap('图片')
    await writer.tap('分类')
    await writer.tap('日常', '.wd-popup, .sheet, body')
    await writer.tap('AI辅助')
    await writer.tap('智能润色')
    await writer.tap('发布')
    // The new post takes the editor's place.
    await writer.see('河边的 a<b & c')
    await writer.see(/第一行 <b>不粗<\/b>/)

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
    await reader.tap('.like')
    await reader.see('这条动态已经不在了')
  },
} satisfies Record<string, Road>
