/**
 * Modules that only join in: they announce themselves, or add hooks to the app's start. They stand apart from `main`,
 * where the build would load them before the platform object exists.
 */
import.meta.glob(['./start/*.ts', '!**/*.test.ts'], { eager: true })
// What nobody sees at once comes on the web after the first page, if need be at the second try.
// #ifdef H5
const join = (load: () => Promise<unknown>): Promise<unknown> => load().catch(() => setTimeout(join, 10_000, load))
setTimeout(() => Object.values(import.meta.glob(['./start/later/*.ts', '!**/*.test.ts'])).forEach(join), 800)
// #endif
// #ifndef H5
import.meta.glob(['./start/later/*.ts', '!**/*.test.ts'], { eager: true })
// #endif
