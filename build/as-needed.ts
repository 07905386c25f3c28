/**
 * What the framework does at once on the web, and what slows a phone down as pages multiply, waits until it is needed:
 * - the router makes a pattern of the address of every page, for 800 pages a quarter of a second, instead of the one opened;
 * - each page gets a component and a function of its own before anybody opens it;
 * - pictures are fetched however far down they stand, since `lazy-load` works in mini programs alone;
 * - each picture asks for its size when it is put on the page, and for its place when it has come, and each time the
 *   browser lays the whole page out. Only those whose height follows their width need it;
 * - the size of letters is worked out again as soon as the first page stands, and that page laid out for it;
 * - the tab bar stands hidden in pages that have none, and would come before the first words;
 * - swipers lay the page out as well, to see whether their items are narrower than they are: here none is;
 * - the way back from a shared page would lead through the splash;
 * - every view and every text watches for animations, which only `createAnimation` gives them: here nothing calls it;
 * - the operations that no page uses would come with the app all the same, and with them a map.
 */
import { frameworkChanges, type FrameworkChange } from './framework-changes'

/** Those with much behind them: the web app draws its own maps. */
const UNUSED =
  /^ {2}(chooseFile|chooseLocation|openLocation|createAnimation|createInnerAudioContext|createMapContext|createMediaQueryObserver|getFacialRecognitionMetaInfo)(: .*)?,\n/gm

const CHANGES: FrameworkChange[] = [
  ['/pages-json-js', /^const ([\w$]+) = defineAsyncComponent\(extend\(\{loader:\1Loader\},AsyncComponentOptions\)\)$/gm, ''],
  ['/pages-json-js', /component:\{setup\(\)\{[^\n]*renderPage\([\w$]+,query\)\}\},\n *loader: ([\w$]+),/g, '...pageOf($1),'],
  [
    '/pages-json-js',
    'const extend = Object.assign',
    `const extend = Object.assign
    const pageOf = (loader) => {
      let page
      const setup = () => {
        page ??= defineAsyncComponent(extend({ loader }, AsyncComponentOptions))
        const query = getApp()?.$route?.query || {}
        return () => renderPage(page, query)
      }
      return { loader, component: { setup } }
    }`,
  ],
  [
    '/vue-router/dist/vue-router.mjs',
    'const matcher = createRouterMatcher(options.routes, options);',
    `const matcher = createRouterMatcher([], options);
    const unread = new Set(options.routes);
    const routeAt = new Map(options.routes.flatMap((route) => [[route.path, route], [route.alias, route]]));
    const read = (route) => unread.delete(route) && matcher.addRoute(route);
    const { resolve: find } = matcher;
    matcher.resolve = (location, current) => {
      const route = routeAt.get(location.path ?? current.path);
      // What is written otherwise, such as with a slash at its end, is looked for among all.
      route ? read(route) : unread.forEach(read);
      return find(location, current);
    };`,
  ],
  [
    '/@dcloudio/uni-h5/dist/uni-h5.es.js',
    '    state2.origWidth = rootEl.clientWidth || 0;',
    '    if (!FIX_MODES[props2.mode]) return;\n$&',
  ],
  ['/@dcloudio/uni-h5/dist/uni-h5.es.js', 'document.addEventListener("DOMContentLoaded", updateRem);', ''],
  [
    '/@dcloudio/uni-h5/dist/uni-h5.es.js',
    'function createTabBarTsx(showTabBar2) {',
    `let hasTabs = false
    const hasWords = ref(false)
    const drawTabs = () => { hasWords.value = true }
    function createTabBarTsx(showTabBar2) {
      if (!hasWords.value) {
        requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(drawTabs)))
        setTimeout(drawTabs, 200)
      }
      hasTabs ||= showTabBar2.value
      if (!hasTabs || !hasWords.value) return null`,
  ],
  ['/@dcloudio/uni-h5/dist/uni-h5.es.js', 'if (state2.displayMultipleItems === 1 && items.length) {', 'if (false) {'],
  ['/@dcloudio/uni-h5/dist/uni-h5.es.js', /(function onPageHeadBackButton\(\) \{[^/]*url: ")\/"/, '$1/pages/home/index"'],
  [
    '/@dcloudio/uni-shared/dist/uni-shared.es.js',
    /const \{ id, offsetTop, offsetLeft \} = el;([^}]*)offsetTop,\s*offsetLeft,/,
    'const { id } = el;$1get offsetTop() { return el.offsetTop }, get offsetLeft() { return el.offsetLeft },',
  ],
  [
    '/@dcloudio/uni-h5/dist/uni-h5.es.js',
    `  watch(() => state2.src, (value) => loadImage(value));
  watch(() => state2.imgSrc, (value) => {
    if (!value && draggableImg) {
      draggableImg.remove();
      draggableImg = null;
    }
  });
  onMounted(() => loadImage(state2.src));`,
    `  let isNear = !props2.lazyLoad;
  watch(() => state2.src, (value) => isNear && loadImage(value));
  watch(() => state2.imgSrc, (value) => {
    if (!value && draggableImg) {
      draggableImg.remove();
      draggableImg = null;
    }
  });
  onMounted(() => {
    if (isNear) return loadImage(state2.src);
    const approach = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
      approach.disconnect();
      isNear = true;
      loadImage(state2.src);
    }, { rootMargin: '100%' });
    approach.observe(rootRef.value);
    onBeforeUnmount(() => approach.disconnect());
  });`,
  ],
  ['/@dcloudio/uni-h5/dist/uni-h5.es.js', '(mixins || (options.mixins = [])).push(animation);', ''],
  ['/@dcloudio/uni-h5/dist/uni-h5.es.js', UNUSED, ''],
]

/** In web builds alone. */
export const asNeeded = () => ({ ...frameworkChanges('as-needed', CHANGES), apply: () => process.env.UNI_PLATFORM === 'h5' })
