/** The framework as the native base holds it: the app's code finds it ready. */
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
import runtime from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'
import * as Vue from 'vue'

function createVueApp(...given) {
  const app = Vue.createApp(...given)
  initApp(app)
  const { mount } = app
  app.mount = (place) => {
    const page = mount(place)
    runtime.__registerApp(page)
    return page
  }
  return app
}

Object.assign(globalThis, runtime, { Vue: { ...Vue, createApp: createVueApp, createVueApp, createSSRApp: createVueApp } })
