import { BasePanel } from '../app/BaseFull.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';

const PAGES = [
  [
    '招募与升星',
    '每回合用金币招募英雄。三名相同的英雄会合成更高星级，魔族只需要两名。',
    'zzq_img_yindao_1_png',
  ],
  ['布置阵容', '把英雄拖到棋盘上出战。等级决定上阵人数，相同种族和职业会点亮光环。', 'zzq_img_yindao_2_png'],
  ['自动战斗', '准备结束后战斗自动进行。战败会损失生命，坚持到最后的人就是第一名。', 'zzq_img_yindao_3_png'],
] as const;

/** A swipe of at least so many points turns the page. */
const SWIPE = 40;

/** Three pages that explain auto-chess. */
export class ZzqNovice extends skinned('ZzqNoviceSkin', BasePanel) {
  #page = 0;

  protected override childrenCreated(): void {
    let from = 0;
    this.btn_left.onTap(() => this.#turn(-1));
    this.btn_right.onTap(() => this.#turn(1));
    this.gp_page.on(Ev.TOUCH_BEGIN, ({ stageX }: { stageX: number }) => (from = stageX));
    this.gp_page.on(Ev.TOUCH_END, ({ stageX }: { stageX: number }) => {
      if (Math.abs(stageX - from) >= SWIPE) this.#turn(stageX < from ? 1 : -1);
    });
    this.#turn(0);
  }

  #turn(by: number): void {
    this.#page = Math.max(0, Math.min(PAGES.length - 1, this.#page + by));
    const [title, text, picture] = PAGES[this.#page]!;
    this.frame.title = title;
    this.lb_text.text = text;
    this.img_page.source = picture;
    this.btn_left.visible = this.#page > 0;
    this.btn_right.visible = this.#page < PAGES.length - 1;
    for (const [index, mark] of [this.img_1, this.img_2, this.img_3].entries())
      mark.alpha = index === this.#page ? 1 : 0.3;
  }
}
