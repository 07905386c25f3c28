/**
 * Two places where the framework's code for the browser reckons with a page that has changed meanwhile, and fails where
 * nobody can catch it. Its canvas waits for the pictures that it is to draw: most pages draw the card for sharing, and are
 * left before. Its rows that scroll sideways go back to their place when a tab is opened again, also when new content has
 * just taken theirs, as on home after a login.
 */
import { frameworkChanges, type FrameworkChange } from './framework-changes'

const WEB = '/@dcloudio/uni-h5/dist/uni-h5.es.js'
const VUE = '/uni-h5-vue/dist/vue.runtime.esm.js'

const CHANGES: FrameworkChange[] = [
  [WEB, /^( *)let canvas = canvasRef\.value;\n(?= *let c2d = )/m, '$&$1if (!canvas) return;\n'],
  [WEB, /^( *)onActivated\(\(\) => \{\n(?= *realScrollY\.value && \(main\.value\.scrollTop)/m, '$&$1  if (!main.value) return;\n'],
  // What is typed reaches the page a tenth of a second late: whoever presses Enter at once would send it without its last letters.
  [WEB, /(?<=trigger\("input", event, detail\);\n *\}, )100(?=\))/, '0'],
  // What is not stored is found out by a failure, and so is a plain text. Each costs time, the first one as much as reading the whole app again.
  [WEB, /(?<=try \{\n)( *)(?=return getStorageOrigin\(key\);)/, "$1if (localStorage.getItem(key) === null) return '';\n$1"],
  [WEB, /(?<=let data = value;\n)( *)(?=try \{\n *const object = JSON\.parse\(value\);)/, "$1if (value[0] !== '{') return data;\n$1"],
  // What comes back for a moment while it fades out would be taken for gone as the first fading ends, and stay for good: "loading" covers the page then.
  [VUE, 'el._isLeaving = true;', '$& el._endId = ++endId;'],
]

export const leftParts = () => frameworkChanges('left-parts', CHANGES)
