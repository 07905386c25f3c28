/** Tells the app what members may publish at the moment. */
import { publishingConfig } from '../../members/publishing'
import { defineFamily } from '../../family'

export default defineFamily({
  routes: { 'GET /ugc/config': ({ db }) => publishingConfig(db) },
})
