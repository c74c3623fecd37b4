import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { team } from '../../gen/messages.ts';
import { BaseItemFactory, type BaseItem } from '../items/BaseItem.ts';

const HEROES = Array<string>(6).fill('yingxiong');
const CELL = 70;
const { EEntityTypeHero: HERO, EEntityTypePet: PET, EEntityTypeMagical: MAGICAL } = EEntityType;

/** Places for icons; a sign tells what belongs there. */
function addCells(parent: Group, signs: readonly string[]): BaseItem[] {
  return signs.map(sign => {
    const place = parent.add(Object.assign(new Group(), { width: CELL, height: CELL }));
    place.add(Object.assign(new Image('kit_json.cell_empty'), { width: CELL, height: CELL }));
    place.add(
      Object.assign(new Image(`dzr_icon_${sign}_png`), { x: 10, y: 10, width: 50, height: 50, alpha: 0.5 }),
    );
    return place.add(Object.assign(BaseItemFactory.create(), { scaleX: CELL / 100, scaleY: CELL / 100 }));
  });
}

function fill(cell: BaseItem, type: number, uuid: string | undefined): void {
  cell.visible = Boolean(uuid);
  if (!uuid) return;
  const derma = GameMVC.heroPy.allHeroByUuid.get(uuid)?.dermaCode;
  const avatar = derma ? Config.getHeroDermaConfig(derma)?.avatar : undefined;
  cell.updateData({ uuid, type, avatar, isShowZhongZhu: true });
}

/** One of three saved teams: its heroes in their places, its pet and its weapon. */
export class TeamLine extends skinned('TeamLineSkin', Component) {
  readonly #heroes: BaseItem[];
  readonly #companions: BaseItem[];

  constructor() {
    super();
    this.createParts();
    this.#heroes = addCells(this.gp_heroes, HEROES);
    this.#companions = addCells(this.gp_companions, ['chongwu', 'zhuangbei']);
  }

  show(number: number, members: Partial<team.STeam> = {}): void {
    const { heros = [], petUuid, magicalUuid } = members;
    this.lb_number.text = ['一队', '二队', '三队'][number - 1];
    this.#heroes.forEach((cell, index) =>
      fill(cell, HERO, heros.find(({ battlePos }) => battlePos === index + 1)?.uuid),
    );
    fill(this.#companions[0]!, PET, petUuid);
    fill(this.#companions[1]!, MAGICAL, magicalUuid);
  }
}
registerClass('TeamLine', TeamLine);
