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

/** `const [a, b = a] = [x, y]`: there `a` isn't known yet. */
const noEarlyDefaults = {
  create: context => ({
    VariableDeclarator({ id, init }) {
      if (id.type !== 'ArrayPattern' || init?.type !== 'ArrayExpression') return;
      const names = id.elements.map(element => (element?.left ?? element)?.name);
      for (const { type, right } of id.elements.filter(Boolean))
        if (type === 'AssignmentPattern' && right.type === 'Identifier' && names.includes(right.name))
          context.report({ node: right, message: `iOS 15 doesn't know "${right.name}" here yet.` });
    },
  }),
};

/** What only tests and tools may use would come into the release. */
const onlyOwnCode = {
  create: context => ({
    ImportDeclaration(node) {
      if (/^(\.\.\/)+(sample|tools|e2e)\//.test(node.source.value))
        context.report({ node, message: 'The client knows nothing of the sample world and the tools.' });
    },
  }),
};

export default {
  meta: { name: 'phones' },
  rules: {
    'no-private-patterns': noPrivatePatterns,
    'no-early-defaults': noEarlyDefaults,
    'only-own-code': onlyOwnCode,
  },
};
