/** Before the framework tells anybody of a tap, it asks whether that is the second one of somebody who always taps twice. */
import { frameworkChanges, type FrameworkChange } from './framework-changes'

const RUNTIMES = ['/uni-h5-vue/dist/vue.runtime.esm.js', '/uni-mp-vue/dist/vue.runtime.esm.js']
const CHANGES = RUNTIMES.flatMap((file): FrameworkChange[] => [
  [file, /^/, "import { isHeard } from '@/utils/second-taps';\n"],
  [file, /function createInvoker\(initialValue, instance\) \{\s+(?:const|var) invoker = \(?e\)? => \{/, '$&\n    if (!isHeard(e)) return;'],
])

export const secondTaps = () => frameworkChanges('second-taps', CHANGES)
