import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { AttrAddAttr, getAttrValue } from '../data/attributes.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import { HeroRaceConfig, SubProfessionConfig } from '../data/display/heroes.ts';
import type { Row } from '../data/tables.ts';
import type { SWchessHeroVO } from '../data/vo/chess.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { wchess } from '../gen/messages.ts';
import { colors, toneOnPaper } from '../data/display/colors.ts';
import { BaseItemForChessFactory } from './icons.ts';

/** From card to card. */
const PITCH = 128;

/** A hero for sale. */
class ZzqChessCard extends skinned('ZzqChessCardSkin', Component) {
  readonly #price: number;

  constructor(readonly card: wchess.SWchessCard) {
    super();
    this.createParts();
    const row = Config.chessHero()[card.code ?? 0]!;
    this.#price = row.costNum;
    this.cu_model.update({ code: card.code, model: row.model, isStatic: true });
    this.lb_name.text = row.name;
    this.lb_name.textColor = toneOnPaper(row.color);
    this.img_race.source = HeroRaceConfig[row.race]?.raceIcon;
    this.img_profession.source = SubProfessionConfig[row.subProfession]?.icon;
    this.blb_money.text = `x${row.costNum}`;
    this.onTap(() => void this.#buy(card));
  }

  /** The server refuses what is too dear; the price says so before. */
  updateCardColor(gold: number): void {
    this.blb_money.textColor = gold >= this.#price ? colors.text : colors.danger;
  }

  async #buy(card: wchess.SWchessCard): Promise<void> {
    this.touchEnabled = false;
    if (await GameMVC.zzqPy.BuyCard(card)) this.visible = false;
    else this.touchEnabled = true;
  }
}

/** The strip above the board in which heroes are bought. */
export class ZzqChessPick extends skinned('ZzqChessPickSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.blb_cost.text = `x${constant('ChessRefreshCardsCosts') ?? 0}`;
    this.btn_close.onTap(() => (this.visible = false));
    this.btn_refresh.onTap(() => void GameMVC.zzqPy.ChangeCard());
  }

  /** Each stays in its own place, and as it is, when others have been bought. */
  updateView(): void {
    const { curCards } = GameMVC.zzqPy;
    const shown = [...this.gp_cards.children] as ZzqChessCard[];
    const isSame = (a: wchess.SWchessCard, b: wchess.SWchessCard) => a.pos === b.pos && a.code === b.code;
    for (const old of shown) if (!curCards.some(card => isSame(card, old.card))) old.removeSelf();
    for (const card of curCards)
      if (!shown.some(old => isSame(card, old.card)))
        this.gp_cards.add(Object.assign(new ZzqChessCard(card), { x: ((card.pos ?? 1) - 1) * PITCH }));
    this.updateCardColor();
  }

  updateCardColor(): void {
    const gold = GameMVC.zzqPy.curPlayer?.gold ?? 0;
    for (const card of this.gp_cards.children) (card as ZzqChessCard).updateCardColor(gold);
  }
}

/** Kinds of skills by `action`: plain, active, passive. */
const KINDS: Record<number, string> = { 1: '普攻', 2: '主动', 3: '被动' };

class SkillLine extends skinned('ZzqSkillLineSkin', Component) {
  constructor(code: number) {
    super();
    this.createParts();
    const row = Config.skillBaseConfig()[code];
    this.skill.updateItem({ code, notNeedLevel: true });
    this.lb_name.text = row?.name;
    this.lb_desc.text = row?.desc;
    this.lb_type.text = KINDS[Number(row?.action)] ?? KINDS[row?.skillType === 2 ? 3 : 2]!;
  }
}

interface DetailParams {
  /** One's own hero, or a row of the book. */
  vo?: SWchessHeroVO | Row<'t_chess_hero'>;
  /** From the book: nothing can be sold. */
  isShowBtn?: boolean;
}

/** What a chess hero can do, and what it brings. */
export class ZzqChessCardDetail extends skinned('ZzqChessCardDetailSkin', BasePanel)<DetailParams> {
  #vo: DetailParams['vo'];

  protected override childrenCreated(): void {
    this.btn_sell.onTap(() => this.#sell());
  }

  override updateView({ vo, isShowBtn }: DetailParams = {}): void {
    super.updateView();
    const row = Config.chessHero()[vo?.code ?? 0];
    if (!vo || !row) return this.hide();
    this.#vo = vo;
    this.frame.title = row.name;
    this.gp_head.removeAll();
    this.gp_head.add(BaseItemForChessFactory.create({ code: vo.code }));
    this.img_race.source = HeroRaceConfig[row.race]?.raceIcon;
    this.img_profession.source = SubProfessionConfig[row.subProfession]?.icon;
    this.lb_kind.text = `${HeroRaceConfig[row.race]?.name} · ${SubProfessionConfig[row.subProfession]?.name}`;
    this.blb_money.text = `x${row.costNum}`;
    this.blb_money_sell.text = `x${row.decomposeNum}`;
    const attributes = AttrAddAttr(readCell(row.baseAttr), []);
    const labels = [this.blb_attack, this.blb_HP, this.blb_defense, this.blb_speed];
    for (const [index, label] of labels.entries()) label.text = getAttrValue(attributes[index]?.[1]);
    this.lb_heroInfo.text = row.desc;
    this.gp_skills.removeAll();
    for (const code of [row.posSkill1, row.posSkill2, row.posSkill3, row.actSkill])
      if (code) this.gp_skills.add(new SkillLine(code));
    this.btn_sell.isPresent = !isShowBtn;
  }

  async #sell(): Promise<void> {
    if (await GameMVC.zzqPy.SellCard(this.#vo as SWchessHeroVO)) this.hide();
  }
}
