// What the linter can't know by itself.
const SWALLOWING =
  'CallExpression[callee.property.name="catch"] > ArrowFunctionExpression' +
  '[body.type="Identifier"][body.name="undefined"]'

export default {
  meta: { name: 'house' },
  rules: {
    'to-nothing': {
      create: (context) => ({
        // Matches `.catch(() => undefined)` alone: `() => {}` has a block as its body and `() =>
        // null` a literal, so both pass.
        [SWALLOWING]: (node) =>
          context.report({
            node,
            message:
              'This hides slips in the code, too. `toNothing` of common/failures hides failed requests alone.',
          }),
      }),
    },
  },
}
