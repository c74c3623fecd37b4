import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';

interface Page {
  title: string;
  /** Skins that are shown one below the other. */
  examples: readonly (() => Component)[];
}

const skin = (name: string) => () => Object.assign(new Component(), { skinName: name });

/** What the gallery shows: a page for each group of parts, a row for each example. */
export const pages: Page[] = [
  { title: '按钮', examples: [skin('GalleryButtonsSkin')] },
  { title: '部件', examples: [skin('GalleryPartsSkin')] },
];

export class Gallery extends skinned('GallerySkin', Component) {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.tabs.dataProvider = pages.map(page => page.title);
    this.tabs.onItemTap((_, index) => this.show(index));
    this.show(0);
  }

  show(index: number): void {
    const page = pages[index]!;
    this.tabs.selectedIndex = index;
    this.lb_title.text = page.title;
    this.page.removeAll();
    this.page.scrollY = 0;
    for (const make of page.examples) this.page.add(make());
  }
}
