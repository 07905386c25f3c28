import uniModule from '@dcloudio/vite-plugin-uni'
import { defineConfig } from 'vite'
import { compressed } from '../../../build/compressed'
import { ownScriptsOnly } from '../../../build/own-scripts'

const uni = (uniModule as unknown as { default: typeof uniModule }).default

export default defineConfig({ plugins: [uni(), ownScriptsOnly(), compressed()] })
