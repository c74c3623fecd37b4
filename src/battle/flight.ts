import type { EffectDisplay } from '../app/effects.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { Utils } from '../app/Utils.ts';
import type { Group } from '../engine/display/Group.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';

const [IN, SHOCK, OUT] = [500, 1250, 300];

/** The player runs in, sees whom they would have to fight, and runs on. */
export async function showFlight(parent: Group): Promise<void> {
  const release = GameRootLayer.gameLayer.blockTouches(parent);
  const runner = await new Promise<EffectDisplay | undefined>(resolve =>
    Utils.DragonBoneTools.create('taopao_01', resolve, undefined, {}, () => resolve(undefined)),
  );
  if (runner && parent.stage) await run(runner, parent);
  else runner?.dispose();
  release();
}

function run(runner: EffectDisplay, parent: Group): Promise<void> {
  const { width, height } = parent;
  const cry = new Image('_fight_m_json.common_img_dabuguoliule');
  Object.assign(runner, { x: -100, y: height / 2 + 160, scaleX: 1.2, scaleY: 1.2, includeInLayout: false });
  parent.add(runner);
  const play = (action: string, times: number) => () => runner.animation.play(action, times);
  return new Promise(resolve => {
    Tween.get(runner as { x: number })
      .call(play('qianjin', 0))
      .to({ x: width / 2 }, IN)
      .call(() => {
        runner.add(Object.assign(cry, { x: 20, y: -530 }));
        runner.animation.play('jingxia', 1);
      })
      .wait(SHOCK)
      .call(() => {
        cry.removeSelf();
        runner.animation.play('qianjin2', 0);
      })
      .to({ x: width + 100 }, OUT)
      .call(() => {
        runner.dispose();
        resolve();
      });
  });
}
