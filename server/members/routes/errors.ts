/** Failures that only a phone sees, for the log of whoever runs the server. */
import { defineFamily } from '../../family'

export default defineFamily({
  routes: {
    'POST /errors/report': ({ input }) => {
      const [type, scene, message] = ['type', 'scene', 'message'].map((name) => input.text(name, '').slice(0, 200))
      // As one line, whatever was sent.
      console.info('reported by a phone:', JSON.stringify({ type, scene, message }))
    },
  },
})
