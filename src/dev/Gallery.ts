import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { TileLayout } from '../engine/display/layout.ts';
import type { Picture } from '../engine/display/Picture.ts';
import { Ev } from '../engine/events.ts';
import { resources, type Sheet } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { drawings } from './drawings.ts';
import { SampleScreen } from './SampleScreen.ts';
import { widgets } from './widgets.ts';

/** The name of a skin, or something built by code. */
type Example = string | (() => DisplayObject);

/** What the gallery shows: a page for each group of parts, a row for each example. */
const pages: Record<string, Record<string, Example>> = {
  按钮: {
    '主要、次要、安静：普通、按下、停用': 'LargeButtonsSkin',
    小按钮: 'SmallButtonsSkin',
    '返回、帮助、关闭、翻页、加减': 'RoundButtonsSkin',
    '图标按钮，带数字和红点': 'ToolButtonsSkin',
  },
  输入: {
    勾选与单选: 'ChecksSkin',
    输入框: 'FieldsSkin',
    数量: 'StepperSkin',
    进度: 'BarsSkin',
  },
  文字: {
    纸面: 'PaperTextsSkin',
    墨色: 'InkTextsSkin',
    场景与数字: 'SceneTextsSkin',
    换行: 'LongTextSkin',
  },
  底板: { 面板: 'PanelSkin', 底板: 'SurfacesSkin' },
  列表: { 小标题: 'SectionSkin', 图标格: 'CellsSkin', 行: 'RowsSkin' },
  绘图: drawings,
  组件: widgets,
  样例: { '列表、滚动、页签、输入、数字、骨骼、帧动画': () => new SampleScreen() },
  图片: { kit_json: () => pictures('kit_json') },
};

/** Every picture of a sheet with its name. */
function pictures(sheet: string): Group {
  const wall = new Group();
  wall.layout = new TileLayout({ columns: 4, horizontalGap: 10, verticalGap: 12 });
  for (const [name, picture] of resources.get<Sheet>(sheet)?.frames ?? [])
    wall.add(new PictureCell(name, picture));
  return wall;
}

/** Signs for dark ground. */
const LIGHT = /^icon_|_sign$|^(lock|white|fade)$/;

class PictureCell extends skinned('PictureSkin', Component) {
  constructor(name: string, picture: Picture) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.img_picture.source = picture;
    if (LIGHT.test(name)) this.img_back.source = 'kit_json.plate_ink';
    const scale = Math.min(1, 144 / picture.width, 100 / picture.height);
    this.img_picture.scaleX = this.img_picture.scaleY = scale;
  }
}

class ExampleRow extends skinned('ExampleSkin', Component) {
  constructor(caption: string, example: Example) {
    super();
    this.createParts();
    this.lb_caption.text = caption;
    if (typeof example !== 'string') {
      this.add(example());
      return;
    }
    const row = this.add(Object.assign(new Component(), { skinName: example }));
    row.on(Ev.CREATED, () => press(row));
  }
}

/** Buttons named "down…" are shown pressed. */
function press(row: Component): void {
  for (const [id, part] of Object.entries(row)) if (id.startsWith('down')) part.emit(Ev.TOUCH_BEGIN);
}

/** From one tab to the next. */
const TAB = 170;

export class Gallery extends skinned('GallerySkin', Component) {
  readonly titles = Object.keys(pages);

  protected override childrenCreated(): void {
    this.tabs.dataProvider = this.titles;
    this.tabs.onItemTap((_, index) => this.show(index));
    this.show(0);
  }

  show(index: number): void {
    const [title, examples] = Object.entries(pages)[index]!;
    this.tabs.selectedIndex = index;
    const room = this.tabs.contentWidth - this.tabs.width;
    this.tabs.scrollX = Math.max(0, Math.min(room, (index - 1.5) * TAB));
    this.lb_title.text = title;
    this.page.removeAll();
    this.page.scrollY = 0;
    for (const [caption, example] of Object.entries(examples))
      this.page.add(new ExampleRow(caption, example));
  }
}
