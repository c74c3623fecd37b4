import type { Plugin } from 'vite';

const isPrivate = (node: any): boolean =>
  node?.type === 'MemberExpression' && node.property.type === 'PrivateIdentifier';

/**
 * Private fields of iOS 15 forget what `this.#x ??= y` assigns: a release says `(this.#x ?? (this.#x = y))` instead.
 * They forget as well what `[this.#x] = …` and `({ y: this.#x } = …)` assign, which has to be written differently.
 */
export const privateFields: Plugin = {
  name: 'private-fields',
  apply: 'build',
  enforce: 'post',
  transform: {
    filter: { code: /\.#/ },
    handler(code) {
      const changes: [from: number, to: number, text: string][] = [];
      const visit = (node: any): void => {
        if (!node || typeof node !== 'object') return;
        const { type, operator, left, start, end } = node;
        const assigned =
          type === 'ArrayPattern'
            ? node.elements
            : type === 'ObjectPattern'
              ? node.properties.map((one: any) => one.value)
              : [];
        if (assigned.some(isPrivate))
          this.error('iOS 15 forgets what a pattern assigns to a private field', start);
        if (type === 'AssignmentExpression' && /^(\?\?|\|\||&&)=$/.test(operator) && isPrivate(left)) {
          const at = code.indexOf(operator, left.end);
          const assignment = `${operator.slice(0, 2)} (${code.slice(left.start, left.end)} =`;
          changes.push([start, start, '('], [at, at + operator.length, assignment], [end, end, '))']);
        }
        Object.values(node).forEach(visit);
      };
      visit(this.parse(code));
      let done = 0;
      let result = '';
      for (const [from, to, text] of changes.sort(([one], [other]) => one - other)) {
        result += code.slice(done, from) + text;
        done = to;
      }
      // All stays on its line: the maps still find it.
      return changes.length ? { code: result + code.slice(done), map: null } : undefined;
    },
  },
};
