/*
 * Compiles short skins given as text and checks the values, states and parts that come out, how a
 * `like` skin merges with its model, and the message and place of faults.
 */
import { expect, test } from 'vitest';
import { compile } from './compile.ts';

const styles = {
  file: 'styles.xml',
  text: '<Styles>\n<Label name="title" size="36" textColor="onInk"/>\n</Styles>',
};
/**
 * The path decides two things: the default name `BagViewSkin`, and the feature `bag`, which may
 * use `BaseItem` from the shared `ui` layer but not `GuildFlag` from `guild`.
 */
const skin = (text: string) =>
  compile([{ file: 'src/bag/BagView.skin.xml', text }], styles, [
    { name: 'BaseItem', file: 'src/ui/items/BaseItem.ts' },
    { name: 'GuildFlag', file: 'src/guild/GuildFlag.ts' },
  ]);

test('a skin becomes typed values, states and parts', () => {
  const { skins, parts } = skin(`<Skin width="100%" layout="vertical gap=8">
    <Label id="lb_title" style="title" size="30" text="100" left="24"/>
    <Image id="img" source="a" source.down="b"/>
  </Skin>`);
  // The style gives size 36 and the text colour, then the element's own size 30 wins. `text` stays
  // the string 100 because the type follows the component's member, while `left` becomes a number.
  expect(skins.BagViewSkin).toEqual({
    values: { percentWidth: 100, layout: { layout: 'vertical', gap: 8 } },
    children: [
      { type: 'Label', id: 'lb_title', values: { size: 30, textColor: 0xfff5e3, text: '100', left: 24 } },
      { type: 'Image', id: 'img', values: { source: 'a' }, states: { down: { source: 'b' } } },
    ],
  });
  expect(parts.BagViewSkin).toEqual({ lb_title: 'Label', img: 'Image' });
});

test('a skin like another one says only what differs', () => {
  const { skins, parts } = skin(`<Skins>
    <Skin name="Row" height="50"><Group><Label id="lb_name" style="title" left="24"/><Image source="a"/></Group></Skin>
    <Skin name="LargeRow" like="Row" height="80"><Label id="lb_name" left="30"/><Image id="img" source="b"/></Skin>
  </Skins>`);
  // `lb_name` is found by its id inside the Group and keeps its place there, with `left` 30
  // instead of 24. `img` matches nothing in Row, whose picture has no id, so it is added behind
  // the Group.
  expect(skins.LargeRow).toEqual({
    values: { height: 80 },
    children: [
      {
        type: 'Group',
        children: [
          { type: 'Label', id: 'lb_name', values: { size: 36, textColor: 0xfff5e3, left: 30 } },
          { type: 'Image', values: { source: 'a' } },
        ],
      },
      { type: 'Image', id: 'img', values: { source: 'b' } },
    ],
  });
  expect(parts.LargeRow).toEqual({ lb_name: 'Label', img: 'Image' });
});

test.each([
  ['<Skin>\n<Lable id="a"/>\n</Skin>', 'BagView.skin.xml:2: <Lable id="a"> is no known component'],
  ['<Skin>\n\n<Label id="a" txt="x"/></Skin>', ':3: <Label id="a"> has no attribute "txt"'],
  ['<Skin><GuildFlag/></Skin>', 'belongs to another feature: src/guild/GuildFlag.ts'],
  ['<Skin><Image source="kit_json.rwo"/></Skin>', 'the kit has no such picture'],
  ['<Skin layout="vertical gpa=8"/>', 'gpa=8 means nothing'],
  ['<Skin><Label style="titel"/></Skin>', 'there is no style "titel" for Label'],
  ['<Skin><Label size="big"/></Skin>', 'size="big" should be a number'],
  ['<Skin><Label id="visible"/></Skin>', 'takes the name of a member'],
  ['<Skin><Label id="a"/><Label id="a"/></Skin>', 'stands twice'],
  ['<Skin><Button skinName="NoSkin"/></Skin>', 'names a skin that does not exist: NoSkin'],
  ['<Skin like="Row"/>', 'is like "Row", which does not stand above it'],
  ['<Skin>\n<Label></Skin>', 'BagView.skin.xml:2:'],
])('%s is refused with its place', (text, message) => {
  // A string given to `toThrow` need only be part of the message, so the rows can leave out the
  // path or the line.
  expect(() => skin(text)).toThrow(message);
});
