/** Times, prices and counts read the same on every page, so no page writes them by hand or shows them as the server wrote them. */

/** A moment or a day, not an hour that somebody chose, nor how long a thing takes. */
const TIME = /(?:_at|_date|^(?:created?|updated?|start|begin|end|finish|expired?|submit|paid|pay|used?|verify|receive|apply|publish)_time)$/
const COUNT = /_count$/
/** Where a part shows words that it is given. */
const WORDS = new Set(['title', 'note', 'value', 'label', 'line', 'text', 'words', 'meta'])

const messages = {
  time: 'The server wrote this time for machines: say it with utils/say-time.',
  count: 'A count has thousands: write it with formatCount or shortCount.',
  price: 'Write money with yuanText, MoneyAmount or GoldEggPrice.',
}

const isCall = (node) => node?.type === 'CallExpression'

/** What of an expression is shown as it is: both ways of a choice, and what is put into a text. */
function* shown(node) {
  if (node?.type === 'ConditionalExpression') yield* [node.consequent, node.alternate].flatMap((way) => [...shown(way)])
  else if (node?.type === 'LogicalExpression') yield* [node.left, node.right].flatMap((way) => [...shown(way)])
  else if (node?.type === 'TemplateLiteral') yield* node.expressions.flatMap((part) => [...shown(part)])
  else if (node) yield node
}

const fieldOf = (node) => {
  const member = node.type === 'TSNonNullExpression' ? node.expression : node
  return member.type === 'MemberExpression' && !member.computed ? member.property.name : ''
}

const raw = {
  meta: { type: 'problem', schema: [], messages },
  create(context) {
    function look(expression, isText) {
      for (const node of shown(expression)) {
        // A part may draw a bar from a count that it is given.
        const messageId = TIME.test(fieldOf(node)) ? 'time' : isText && COUNT.test(fieldOf(node)) && 'count'
        if (messageId) context.report({ node, messageId })
      }
    }
    const lookAtText = (node) =>
      node.quasis.forEach((words, index) => {
        const amount = node.expressions[index]
        if (/¥$/.test(words.value.raw) && amount && ![...shown(amount)].every(isCall)) context.report({ node: amount, messageId: 'price' })
      })
    const inScripts = { TemplateLiteral: lookAtText }
    const inTemplates = {
      TemplateLiteral: lookAtText,
      'VElement > VExpressionContainer'(node) {
        look(node.expression, true)
        const { children } = node.parent
        const before = children[children.indexOf(node) - 1]
        if (before?.type === 'VText' && /¥\s*$/.test(before.value) && !isCall(node.expression)) context.report({ node, messageId: 'price' })
      },
      'VAttribute[directive=true] > VExpressionContainer'(node) {
        const { name, argument } = node.parent.key
        if (name.name === 'bind' && WORDS.has(argument?.name)) look(node.expression)
      },
    }
    return context.sourceCode.parserServices.defineTemplateBodyVisitor?.(inTemplates, inScripts) ?? inScripts
  },
}

export default { rules: { raw } }
