/**
 * How code is laid out: `npx eslint --fix FILE` does it, the check holds it. Scripts are Prettier's, by .prettierrc. Templates are not,
 * since it would put line breaks around words, which phones show; only tags that are too long get a line for each attribute.
 */
import { readFileSync } from 'node:fs'
import prettier from '@prettier/sync'

const STYLE = { parser: 'typescript', ...JSON.parse(readFileSync(new URL('../.prettierrc', import.meta.url), 'utf8')) }
const WIDTH = STYLE.printWidth

/** A script file as a whole, or the script blocks of a component. */
function scriptsOf(file, text) {
  if (!file.endsWith('.vue')) return [{ start: 0, code: text }]
  return [...text.matchAll(/^<script[^>]*>\n([\s\S]*?)^<\/script>/gm)].map((block) => ({
    start: block.index + block[0].indexOf('\n') + 1,
    code: block[1],
  }))
}

const scripts = {
  meta: { type: 'layout', fixable: 'whitespace', schema: [] },
  create: ({ filename, sourceCode, report }) => ({
    Program() {
      for (const { start, code } of scriptsOf(filename, sourceCode.text)) {
        const laidOut = prettier.format(code, STYLE)
        if (laidOut === code) continue
        const first = [...code].findIndex((letter, index) => letter !== laidOut[index])
        report({
          loc: sourceCode.getLocFromIndex(start + Math.max(first, 0)),
          message: 'Laid out differently: npx eslint --fix FILE',
          fix: (fixer) => fixer.replaceTextRange([start, start + code.length], laidOut),
        })
      }
    },
  }),
}

const tags = {
  meta: { type: 'layout', fixable: 'whitespace', schema: [] },
  create: ({ sourceCode, report }) =>
    sourceCode.parserServices.defineTemplateBodyVisitor?.({
      VStartTag(tag) {
        const { start, end } = tag.loc
        if (start.line !== end.line || end.column <= WIDTH || tag.attributes.length < 2) return
        const indent = /^\s*/.exec(sourceCode.lines[start.line - 1])[0]
        const nameEnd = tag.range[0] + 1 + tag.parent.rawName.length
        const close = sourceCode.text.slice(tag.attributes.at(-1).range[1], tag.range[1]).trim()
        report({
          loc: tag.loc,
          message: `A tag beyond column ${WIDTH} has a line for each attribute: npx eslint --fix FILE`,
          fix: (fixer) => [
            ...tag.attributes.map(({ range }, index) =>
              fixer.replaceTextRange([tag.attributes[index - 1]?.range[1] ?? nameEnd, range[0]], `\n${indent}  `),
            ),
            fixer.replaceTextRange([tag.attributes.at(-1).range[1], tag.range[1]], `\n${indent}${close}`),
          ],
        })
      },
    }) ?? {},
}

export default { rules: { scripts, tags } }
