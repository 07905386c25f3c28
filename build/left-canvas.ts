import type { Plugin } from 'vite'

const DRAWS = /^( *)let canvas = canvasRef\.value;\n(?= *let c2d = )/m

/**
 * In a browser the framework's canvas waits for the pictures that it is to draw. When the page was left meanwhile, it would
 * draw on nothing, and throw where nobody can catch it: most pages draw the card for sharing.
 */
export const leftCanvas = (): Plugin => ({
  name: 'left-canvas',
  transform: (code, id) => (/uni-h5\.es\.js/.test(id) ? { code: code.replace(DRAWS, '$&$1if (!canvas) return;\n'), map: null } : null),
})
