/** The host's own elements, as far as the pages need them to be seen and tapped. */
import component from 'j-component'
import { turnWheel } from '../drawn'
import { openCanvas } from './platform'
import { here, isOurs, report, tell } from './report'

/** In ms: until the host has done what a page wishes, and the page has heard of it. */
const ROUND_TRIP = 50

const PLAIN = [
  'cover-image',
  'cover-view',
  'form',
  'icon',
  'label',
  'movable-area',
  'movable-view',
  'navigator',
  'picker-view',
  'picker-view-column',
  'progress',
  'radio',
  'radio-group',
  'checkbox',
  'checkbox-group',
  'swiper',
  'swiper-item',
  'switch',
  'text',
  'view',
  'video',
]

const box = (element) => element._exparserNode.$$

const FITS = { aspectFit: 'contain', aspectFill: 'cover', widthFix: '100% auto', heightFix: 'auto 100%' }

function showPicture() {
  const { src, mode } = this.data
  if (!src) return
  if (!/^(?:https?:|data:|blob:|\/)/.test(src)) return tell(`a picture has the relative address ${src}`)
  const { style } = box(this)
  Object.assign(style, { background: `center no-repeat url("${here(src)}")`, backgroundSize: FITS[mode] ?? '100% 100%' })
  const picture = new Image()
  picture.onload = () => {
    if (mode === 'widthFix') style.height = `${(box(this).clientWidth * picture.height) / picture.width}px`
    this.triggerEvent('load', { width: picture.width, height: picture.height })
  }
  picture.onerror = () => tell(`broken picture ${src.slice(0, 120)}`)
  picture.src = here(src)
}

const field = (tag) => ({
  properties: { value: null, placeholder: null, password: null, autoHeight: null },
  attached() {
    this.field = document.createElement(tag)
    this.field.oninput = () => this.triggerEvent('input', { value: this.field.value })
    this.field.onfocus = () => this.triggerEvent('focus', { value: this.field.value })
    this.field.onblur = () => this.triggerEvent('blur', { value: this.field.value })
    if (this.data.autoHeight) box(this).style.height = 'auto'
    box(this).append(this.field)
    this.fill()
  },
  methods: {
    fill() {
      const { value, placeholder, password } = this.data
      if (this.field)
        Object.assign(this.field, { value: value ?? '', placeholder: placeholder ?? '', ...(password && { type: 'password' }) })
    },
  },
  observers: {
    'value, placeholder, password': function () {
      this.fill()
    },
  },
})

const markup = (node) =>
  typeof node === 'string'
    ? node
    : (node.text?.replaceAll('<', '&lt;') ??
      `<${node.name} style="${node.attrs?.style ?? ''}">${(node.children ?? []).map(markup).join('')}</${node.name}>`)

/** Sends a friend the page that is open. */
let shareShown
/** The host itself does something upon a tap, where somebody plays. */
const uponTap = (properties, act) => ({
  properties,
  attached() {
    if (report.isPlayed) this._exparserNode.addListener('tap', () => void act.call(this, this.data))
  },
})

const SPECIAL = {
  button: uponTap({ openType: null }, ({ openType }) => openType === 'share' && shareShown()),
  picker: uponTap({ mode: null, value: null }, async function ({ mode, value }) {
    const today = mode === 'date' && new Date().toISOString().slice(0, 10)
    if (await turnWheel()) this.triggerEvent('change', { value: value || today || 0 })
  }),
  image: { properties: { src: null, mode: null }, attached: showPicture, observers: { src: showPicture } },
  canvas: {
    attached() {
      const canvas = openCanvas(300, 150)
      // Fingers are told to the host's own element.
      canvas.style.cssText = 'display: block; width: 100%; height: 100%; pointer-events: none'
      box(this).append(canvas)
    },
  },
  input: field('input'),
  textarea: field('textarea'),
  slider: {
    attached() {
      box(this).innerHTML = '<input type="range">'
    },
  },
  /** Whoever goes back closes it, and stays on the page. It closes, and tells so, a while after it was asked to, as all goes through the host. */
  'page-container': {
    properties: { show: null },
    observers: {
      show(isShown) {
        const close = () => {
          if (report.container === close) report.container = undefined
          for (const name of ['beforeleave', 'leave', 'afterleave']) this.triggerEvent(name)
        }
        if (isShown) report.container = this.close = close
        else if (report.container === this.close) setTimeout(this.close, ROUND_TRIP)
      },
    },
  },
  'web-view': {
    properties: { src: null },
    observers: {
      src: (address) => address && !isOurs(address) && tell(`the host shows no other site: ${address.slice(0, 120)}`),
    },
  },
  'rich-text': {
    properties: { nodes: null },
    observers: {
      nodes(nodes) {
        box(this).innerHTML = [nodes ?? ''].flat().map(markup).join('')
      },
    },
  },
  'scroll-view': {
    properties: { scrollX: null, scrollY: null },
    observers: {
      'scrollX, scrollY': function (x, y) {
        Object.assign(box(this).style, { overflowX: x ? 'auto' : 'hidden', overflowY: y ? 'auto' : 'hidden' })
      },
    },
  },
}

const LOOK = `
body { margin: 0; font-family: sans-serif }
wx-view, wx-scroll-view, wx-swiper, wx-form, wx-label, wx-picker, wx-picker-view, wx-canvas, wx-textarea, wx-input, wx-button { display: block }
wx-text { white-space: pre-line }
wx-image { display: inline-block; width: 320px; height: 240px; overflow: hidden }
wx-button { position: relative; box-sizing: border-box; text-align: center; overflow: hidden }
wx-input { height: 1.4em }
wx-textarea, wx-canvas { width: 300px; height: 150px }
wx-video { display: block; width: 300px; height: 225px }
wx-swiper { height: 150px; overflow: hidden; white-space: nowrap }
wx-swiper-item { display: inline-block; width: 100%; height: 100%; white-space: normal }
wx-input input, wx-textarea textarea { all: unset; display: block; width: 100%; height: 100% }
[hidden] { display: none }`

export function addElements(share) {
  shareShown = share
  document.head.append(Object.assign(document.createElement('style'), { textContent: LOOK }))
  for (const name of [...PLAIN, ...Object.keys(SPECIAL)])
    component.register({
      id: name,
      tagName: `wx-${name}`,
      template: '<slot/>',
      ...SPECIAL[name],
      properties: { hidden: null, ...SPECIAL[name]?.properties },
      observers: {
        hidden(isHidden) {
          box(this).hidden = !!isHidden
        },
        ...SPECIAL[name]?.observers,
      },
      attached() {
        if (this.id) box(this).id = this.id
        SPECIAL[name]?.attached?.call(this)
      },
    })
}
