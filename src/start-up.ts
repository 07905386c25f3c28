/**
 * Modules that only join in: they announce themselves, or add hooks to the app's start. They stand apart from `main`,
 * where the build would load them before the platform object exists.
 */
import.meta.glob('./start/*.ts', { eager: true })
// What nobody sees at once: on the web it comes after the first page.
import.meta.glob('./start/later/*.ts', { eager: true })
