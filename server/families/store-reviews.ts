/** What members say about a store, and about a brand as a whole: its own page lists both. */
import { storeById } from '../domain/brands'
import { defineFamily, refuse } from '../family'
import { recordAction } from '../domain/actions'
import { SAMPLE_BRAND_REVIEWS } from '../samples/brand-reviews'
import { DAY } from '../time'

/**
 * A store_id of 0 marks a review of the brand as a whole. The partial unique index allows a member
 * one of those for each brand and puts no limit on reviews of single stores.
 */
export default defineFamily({
  tables: `
    CREATE TABLE store_review (
      id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating INTEGER NOT NULL, content TEXT NOT NULL, images TEXT NOT NULL,
      created_at INTEGER NOT NULL);
    CREATE INDEX store_review_store ON store_review (store_id, created_at);
    CREATE UNIQUE INDEX store_review_brand ON store_review (brand_id, member_id) WHERE store_id = 0;
  `,
  // These are all brand reviews, so a brand and member pair may appear only once in the samples,
  // or the unique index refuses the row.
  firstData: (now) => ({
    store_review: SAMPLE_BRAND_REVIEWS.map(([brand_id, member_id, rating, days, content]) => ({
      brand_id,
      store_id: 0,
      member_id,
      rating,
      content,
      images: [],
      created_at: now - days * DAY,
    })),
  }),
  routes: {
    'POST /review/store': ({ db, memberId, input, now }) => {
      // The brand is taken from the store that was found, so the two ids on a review belong
      // together.
      const store = storeById(db, input.id('store_id'))
      // Trimmed before it is measured, so blanks at the ends do not help to reach five characters.
      const content = input.text('content', undefined, 500).trim()
      if (content.length < 5) refuse(400, '至少写 5 个字')
      const id = db.insert('store_review', {
        brand_id: store.brand_id,
        store_id: store.id,
        member_id: memberId,
        rating: input.integer('rating', undefined, 1, 5),
        content,
        images: input.pictures('images', 3),
        created_at: now,
      })
      // Recorded only once the review is stored, and under the brand, so reviews of two stores of
      // one brand carry the same key.
      recordAction(db, memberId, 'review', `brand:${store.brand_id}`, now)
      return { id, message: '评价已发布' }
    },
  },
})
