import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Triple } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import '../../ui/heroes/HeroAltar.ts';
import { SELECTFORM } from '../pickers/HeroSelectPanel.ts';
import { REPLACEMENT_EFFECT } from './effects.ts';

interface Params {
  uuid?: string;
  /** The server has answered: shows what the hero becomes. */
  isReplace?: boolean;
  effect?: number;
}

interface Shown {
  uuid: string;
  code: number;
  starLevel: number;
}

const effects: Record<number, string> = {
  [REPLACEMENT_EFFECT.FANGRU]: 'common_zhihuanfangru',
  [REPLACEMENT_EFFECT.CHENGGONG]: 'common_zhihuanchenggong',
};
const LEGEND = 0;
/** The new hero is looked at first. */
const LOOK = 750;

/** Turns one hero into another. */
export class HeroReplacementView extends skinned('HeroReplacementSkin', BasePanel)<Params> {
  #hero: Shown | undefined;
  /** From the tap until the server has settled it, at most until a request counts as lost. */
  #isExchanging = false;

  protected override childrenCreated(): void {
    this.altar.onTap(() => this.#choose());
    this.btn_exchange.onTap(() => this.#confirm());
    this.btn_select.onTap(showHelp(MODULE.Replacement));
    void GameMVC.heroPy.replacement.getReplaceInfo();
  }

  override updateView({ uuid = '', isReplace = false, effect = 0 }: Params = {}): void {
    super.updateView();
    this.#hero = isReplace ? preview() : GameMVC.heroPy.allHeroByUuid.get(uuid);
    this.altar.show(this.#hero);
    const cost = this.#cost;
    this.btn_cost.visible = Boolean(cost);
    const look = { style: CommonIconStyle.RIGHT, needBg: true, needShowHave: true, showDetail: true };
    if (cost) this.btn_cost.updateItem({ cost, ...look });
    const effectName = effects[effect];
    if (effectName) void this.altar.play(effectName);
  }

  get #cost(): Triple | undefined {
    return this.#hero && readTriples(Config.heroReplacementConfig()[this.#hero.code]?.costs)[0];
  }

  #choose(): void {
    if (!this.#isExchanging)
      facade().showSubView('HeroMediator', 'SELECT', { type: SELECTFORM.HERO_EXCHANGE });
  }

  #confirm(): void {
    const hero = this.#hero;
    if (this.#isExchanging) return;
    if (!hero) return tell('未放入英雄');
    // The old one has gone, and the new one isn't here yet.
    if (!GameMVC.heroPy.allHeroByUuid.has(hero.uuid)) return;
    const cost = this.#cost;
    // There are kinds of heroes that can't be exchanged.
    if (!cost) return;
    if (!GameMVC.backpackPy.checkEnough([cost])) return tell('您的道具不足');
    if (Config.allHeroConfig()[hero.code]?.tier !== LEGEND) return void this.#exchange(hero.uuid);
    confirm({ commonTips: '当前英雄已经为传说级，是否需要置换？', source: 'hero_exchange', cb: true }, () =>
      this.#exchange(hero.uuid),
    );
  }

  /** It is paid for with the first request: who leaves gets the new hero all the same. */
  async #exchange(uuid: string): Promise<void> {
    this.#isExchanging = true;
    const { replacement } = GameMVC.heroPy;
    const info = await replacement.replaceHero({ uuid });
    if (info) this.#show({ isReplace: true, effect: REPLACEMENT_EFFECT.CHENGGONG });
    const reply = info && (await replacement.affirmReplaceHero(info.uuid ?? uuid));
    if (info && !reply) {
      // Nobody pays twice for a hero who only waits to be taken.
      await replacement.getReplaceInfo();
      this.#show({});
    }
    this.#isExchanging = false;
    if (!reply) return;
    clock.setTimeout(() => {
      this.#show({ uuid: reply.clientReward?.heros[0]?.uuid, effect: REPLACEMENT_EFFECT.QIAN });
      facade().updateView('HeroMediator', 'STARDOOR');
    }, LOOK);
  }

  #show(params: Params): void {
    if (this.stage) this.updateView(params);
  }
}

/** The new hero, as the server has drawn it: with the stars that its kind begins with. */
function preview(): Shown {
  const { uuid = '', code = 0 } = GameMVC.heroPy.replacement.replaceHeroInfo;
  return { uuid, code, starLevel: Config.allHeroConfig()[code]?.initStar ?? 0 };
}
