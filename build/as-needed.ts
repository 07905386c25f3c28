/**
 * Two things that the framework does at once on the web, and that slow a phone down as pages multiply, wait until they are
 * needed:
 * - the router makes a pattern of the address of every page, for 800 pages a quarter of a second, instead of the one opened;
 * - pictures are fetched however far down they stand, since `lazy-load` works in mini programs alone.
 */
import type { Plugin } from 'vite'

const CHANGES: [file: string, atOnce: string, asNeeded: string][] = [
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
]

export const asNeeded = (): Plugin => ({
  name: 'as-needed',
  transform(code, id) {
    const change = CHANGES.find(([file]) => id.split('?')[0]!.endsWith(file))
    if (!change) return null
    const [, atOnce, instead] = change
    if (!code.includes(atOnce)) this.error('The framework has changed: see whether build/as-needed.ts still fits.')
    return { code: code.replace(atOnce, () => instead), map: null }
  },
})
