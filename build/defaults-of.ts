import { resolve } from 'node:path'
import { build } from 'esbuild'

/** Runs source files as they are now, and gives what each exports as its default. */
export async function defaultsOf<Exported>(files: string[]): Promise<Exported[]> {
  const imports = files.map((file, i) => `import d${i} from ${JSON.stringify(resolve(file))}`)
  const { outputFiles } = await build({
    stdin: { contents: `${imports.join('\n')}\nexport default [${files.map((_, i) => `d${i}`).join()}]`, resolveDir: resolve('.') },
    alias: { '@': resolve('src') },
    bundle: true,
    format: 'esm',
    write: false,
    logLevel: 'silent',
  })
  const code = Buffer.from(outputFiles[0]!.contents).toString('base64')
  return ((await import(`data:text/javascript;base64,${code}`)) as { default: Exported[] }).default
}
