/**
 * Before the framework tells anybody of a tap, it asks whether that is the second one of somebody who always taps twice. The browser
 * does nothing by itself then either: it would follow a link that the app has opened or copied, and leave the app.
 */
import { frameworkChanges, type FrameworkChange } from './framework-changes'

const RUNTIMES = ['/uni-h5-vue/dist/vue.runtime.esm.js', '/uni-mp-vue/dist/vue.runtime.esm.js']
const CHANGES = RUNTIMES.flatMap((file): FrameworkChange[] => [
  [file, /^/, "import { isHeard } from '@/utils/second-taps';\n"],
  [
    file,
    /function createInvoker\(initialValue, instance\) \{\s+(?:const|var) invoker = \(?e\)? => \{/,
    '$&\n    if (!isHeard(e)) return e.preventDefault && e.preventDefault();',
  ],
])
/** With a mouse one clicks on from picture to picture. Not so the rows of a picker: whoever taps one twice wants that one, not the next. */
const MADE_FOR_QUICK_TAPS: FrameworkChange[] = [['/uni-h5/dist/uni-h5.es.js', 'const navigationAttr = {', '$&\n    "data-quick": 1,']]

export const secondTaps = () => frameworkChanges('second-taps', [...CHANGES, ...MADE_FOR_QUICK_TAPS])
