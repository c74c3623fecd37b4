import { clock } from '../engine/clock.ts';
import { Clip } from '../engine/clip/Clip.ts';
import { Ev } from '../engine/events.ts';
import { resources, type Sheet } from '../engine/resources.ts';
import type { Skeleton } from '../engine/skeleton/Skeleton.ts';
import { SkeletonFactory } from '../engine/skeleton/SkeletonFactory.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';

interface Hero {
  name: string;
  quality: number;
  power: number;
  picture: string;
}

const qualities = ['全部', '蓝色', '紫色', '橙色'];
const names = [
  '霜汀',
  '洛岚',
  '云上客',
  '铁砧老陆',
  '阿绯',
  '千灯',
  '林间信使',
  '半盏茶',
  '赤狐',
  '大胡子国王',
];
const heroes: Hero[] = Array.from({ length: 60 }, (_, index) => ({
  name: names[index % names.length]!,
  quality: (index % 3) + 1,
  power: 386_520 - index * 4321,
  picture: `head_${String((index % 20) + 1).padStart(3, '0')}_1_png`,
}));

class HeroRow extends skinned('SampleRowSkin', ItemRenderer<Hero>) {
  protected override dataChanged(): void {
    const { name, quality, power, picture } = this.data;
    this.img_plate.source = `kit_json.cell_${quality + 1}`;
    this.img_head.source = picture;
    this.lb_name.text = name;
    this.lb_class.text = qualities[quality]!;
    this.lb_power.text = power.toLocaleString('en');
  }
}

const MODEL = 'hero_009_01';

/** What every kind of component does together; the same source runs in the browser and in a test. */
export class SampleScreen extends skinned('SampleScreenSkin', Component) {
  readonly skeletons = new SkeletonFactory();
  model: Skeleton | undefined;
  movie: Clip | undefined;
  #last = clock.time;

  constructor() {
    super();
    this.on(Ev.ADDED, () => clock.onFrame(this.advance, this));
    this.on(Ev.REMOVED, () => clock.offFrame(this.advance, this));
  }

  protected override childrenCreated(): void {
    this.tabs.dataProvider = qualities;
    this.tabs.onItemTap(() => this.filter());
    this.ed_search.on(Ev.CHANGE, () => this.filter());
    this.list_heroes.onItemTap(hero => this.choose(hero));
    this.filter();
    this.choose(heroes[0]!);
    void this.showModel();
    void this.showClip();
  }

  private advance(now: number): void {
    this.skeletons.advance((now - this.#last) / 1000);
    this.#last = now;
  }

  private filter(): void {
    const { selectedIndex } = this.tabs;
    this.list_heroes.show(
      HeroRow,
      heroes.filter(
        ({ name, quality }) =>
          (!selectedIndex || quality === selectedIndex) && name.includes(this.ed_search.text),
      ),
    );
  }

  private choose({ name, power }: Hero): void {
    this.lb_name.text = name;
    this.blb_power.text = power.toLocaleString('en');
    this.model?.animation.play('gongji', 1);
  }

  private async showModel(): Promise<void> {
    const [bones, atlas, texture] = await Promise.all(
      ['ske_json', 'texture_json', 'texture_png'].map(kind => resources.loadAsync(`${MODEL}_${kind}`)),
    );
    this.skeletons.parseSkeleton(bones, MODEL);
    this.skeletons.parseAtlas(atlas, texture, MODEL);
    const model = this.skeletons.build(MODEL)!;
    this.model = this.gp_model.add(model);
    model.animation.play('daiji', 0);
    model.animation.on(Ev.COMPLETE, () => model.animation.play('daiji', 0));
  }

  private async showClip(): Promise<void> {
    const { frames }: Sheet = await resources.loadAsync('kit_json');
    this.movie = this.gp_clip.add(
      new Clip({ frameRate: 2, frames: [{ res: 'coin' }, { res: 'gem' }, { res: 'flask' }] }, frames),
    );
    this.movie.animation.play(undefined, 0);
  }
}
