import type { Plugin } from 'vite';

/**
 * The private fields of iOS 15 forget what `this.#x ??= y` assigns: a release says `(this.#x ?? (this.#x = y))`. What
 * patterns assign to them is forgotten, too; the linter refuses those.
 */
export const privateFields: Plugin = {
  name: 'private-fields',
  apply: 'build',
  enforce: 'post',
  transform: {
    filter: { code: /#\w+\s*(\?\?|\|\||&&)=/ },
    handler(code) {
      const changes: [from: number, to: number, text: string][] = [];
      const visit = (node: any): void => {
        if (!node || typeof node !== 'object') return;
        const { type, operator, left, start, end } = node;
        if (
          type === 'AssignmentExpression' &&
          /^(\?\?|\|\||&&)=$/.test(operator) &&
          left.property?.type === 'PrivateIdentifier'
        ) {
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
      return { code: result + code.slice(done), map: null };
    },
  },
};
