// Rules of our own for oxlint.
const isPrivate = node => node?.type === 'MemberExpression' && node.property.type === 'PrivateIdentifier';

/** `[this.#x] = …`: what tools/privateFields.ts does for a release is not possible here. */
const noPrivatePatterns = {
  create(context) {
    const check = (node, targets) => {
      if (targets.some(isPrivate))
        context.report({ node, message: 'iOS 15 forgets what a pattern assigns to a private field.' });
    };
    return {
      ArrayPattern: node => check(node, node.elements),
      ObjectPattern: node =>
        check(
          node,
          node.properties.map(({ value }) => value),
        ),
    };
  },
};

export default { meta: { name: 'phones' }, rules: { 'no-private-patterns': noPrivatePatterns } };
