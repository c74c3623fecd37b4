import type { TextRun } from './lines.ts';

const tag = /<\s*(\/?)\s*(?:font([^>]*)|([biu])\s*)>/gi;
const faces: Record<string, TextRun['style']> = {
  b: { bold: true },
  i: { italic: true },
  u: { underline: true },
};
const attribute = /(color|size)\s*=\s*["']?\s*(0x[\da-f]+|#[\da-f]+|\d+)/gi;

/**
 * Texts of tables and servers: `<font color=36807 size= 24 >…</font>`. A stretch takes the attributes of its
 * innermost tag only, but `<b>`, `<i>` and `<u>` add to those around them; unclosed and surplus tags do no harm, and
 * what is no tag is text.
 */
export function parseMarkup(text: string): TextRun[] {
  const runs: TextRun[] = [];
  const open: TextRun['style'][] = [];
  let from = 0;
  const put = (to: number) => {
    if (to <= from) return;
    const style = open.at(-1);
    const part = text.slice(from, to);
    runs.push(style && Object.keys(style).length ? { text: part, style } : { text: part });
  };
  for (const found of text.matchAll(tag)) {
    put(found.index);
    from = found.index + found[0].length;
    const [, end, attributes = '', face] = found;
    if (end) open.pop();
    else open.push(face ? { ...open.at(-1), ...faces[face.toLowerCase()] } : styleOf(attributes));
  }
  put(text.length);
  return runs;
}

function styleOf(attributes: string): TextRun['style'] {
  const style: TextRun['style'] = {};
  for (const [, name, value] of attributes.matchAll(attribute)) {
    const number = Number(value!.replace('#', '0x'));
    if (name!.toLowerCase() === 'color') style.textColor = number;
    else style.size = number;
  }
  return style;
}

/**
 * Line breaks that end a run move to the start of the next one, the last run loses them; the given runs are
 * changed in place. A run of line breaks alone keeps its own.
 */
export function moveLineBreaks(runs: TextRun[]): TextRun[] {
  runs.forEach((run, index) => {
    const [, body, breaks] = /^([\s\S]*?)(\n*)$/.exec(run.text)!;
    if (!body || !breaks) return;
    run.text = body;
    const next = runs[index + 1];
    if (next) next.text = breaks + next.text;
  });
  return runs;
}
