import type { Plugin } from 'vite'

const DRAWS = /^( *)let canvas = canvasRef\.value;\n(?= *let c2d = )/m
const SCROLLS_BACK = /^( *)onActivated\(\(\) => \{\n(?= *realScrollY\.value && \(main\.value\.scrollTop)/m
/** What is typed reaches the page a tenth of a second late: whoever presses Enter at once would send it without its last letters. */
const TELLS_LATE = /(?<=trigger\("input", event, detail\);\n *\}, )100(?=\))/

/** What is not stored is found out by a failure, and so is a plain text. Each costs time, the first one as much as reading the whole app again. */
const MISSES = /(?<=try \{\n)( *)(?=return getStorageOrigin\(key\);)/
const READS = /(?<=let data = value;\n)( *)(?=try \{\n *const object = JSON\.parse\(value\);)/

/**
 * Two places where the framework's code for the browser reckons with a page that has changed meanwhile, and fails where
 * nobody can catch it. Its canvas waits for the pictures that it is to draw: most pages draw the card for sharing, and are
 * left before. Its rows that scroll sideways go back to their place when a tab is opened again, also when new content has
 * just taken theirs, as on home after a login.
 */
export const leftParts = (): Plugin => ({
  name: 'left-parts',
  transform: (code, id) =>
    /uni-h5\.es\.js/.test(id)
      ? {
          code: code
            .replace(DRAWS, '$&$1if (!canvas) return;\n')
            .replace(SCROLLS_BACK, '$&$1  if (!main.value) return;\n')
            .replace(TELLS_LATE, '0')
            .replace(MISSES, "$1if (localStorage.getItem(key) === null) return '';\n$1")
            .replace(READS, "$1if (value[0] !== '{') return data;\n$1"),
          map: null,
        }
      : null,
})
