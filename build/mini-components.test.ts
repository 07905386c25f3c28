import { expect, it } from 'vitest'
import { holdBack } from './mini-components'

it.each([
  ['<PageState :ready="!!order">1</PageState>', '<PageState :ready="!!order"><template v-if="(!!order)">1</template></PageState>'],
  // A form stays in a mini program, too, where the record beside it did not load.
  ['<PageState :ready="!!order" usable>1</PageState>', '<PageState :ready="!!order" usable>1</PageState>'],
  [
    '<PageState :ready="a" :usable="b">1</PageState>',
    '<PageState :ready="a" :usable="b"><template v-if="(a) || (b)">1</template></PageState>',
  ],
])('holds back in %s only what needs its record', (written, built) => {
  expect(holdBack(written)).toBe(built)
})
