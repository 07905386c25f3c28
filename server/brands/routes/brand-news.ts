/** What a brand itself says in the community. */
import type { brandApi } from '@/api/modules/brand'
import { namedBrand } from '../brands'
import { LISTED, POSTS, type Post } from '../../community/posts'
import { answers, defineFamily, listPage } from '../../family'
import { timeText } from '../../time'

export default defineFamily({
  routes: {
    'GET /brand-news/list': answers<typeof brandApi.getBrandNews>((call) => {
      const brand = namedBrand(call)
      return listPage(
        call.db,
        `${POSTS} WHERE ${LISTED} AND p.brand_id = :brandId ORDER BY p.pinned DESC, p.created_at DESC, p.id DESC`,
        { brandId: brand.id, me: call.visitorId ?? 0 },
        call.input.page(),
        (post: Post) => ({
          id: post.id,
          title: post.title,
          content: post.content,
          content_text: post.content,
          is_html: false,
          image: (JSON.parse(post.images) as string[])[0] ?? '',
          author: brand.name,
          author_avatar: brand.logo,
          created_at: timeText(post.created_at),
          view_count: post.views,
          like_count: post.likes,
          comment_count: post.comments,
        }),
      )
    }),
  },
})
