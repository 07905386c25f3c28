/** Phones that had their last update before 2022 lack this, and the build only translates syntax. */
if (!Array.prototype.at) {
  Object.defineProperty(Array.prototype, 'at', {
    configurable: true,
    writable: true,
    value(this: unknown[], index: number) {
      return this[index < 0 ? this.length + index : index]
    },
  })
}
