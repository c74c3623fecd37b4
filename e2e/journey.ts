import assert from 'node:assert/strict';
import type { Case } from './browser.ts';
import { Game } from './game.ts';

const isOpen = (skin: string) => `layers.panelLayer.children.some(child => child.skinName === '${skin}')`;

/**
 * The button that skips comes late, and a short battle has none. Behind the door a skipped battle has no result, and one
 * that has ended would close it: there is time between two tries.
 */
export async function skipFight(game: Game): Promise<void> {
  await game.until(
    `(isDone => {
      const isSeen = ComponentUtils.getComponentByName('FightUISkin')?.stage && !GameRootLayer.gameLayer.isMenShow();
      if (isDone || !isSeen || Date.now() < (globalThis.nextSkip ?? 0)) return isDone;
      globalThis.nextSkip = Date.now() + 10_000;
      facade().sendNotification('FIGHT_SKIP_FIGHT');
    })(Boolean(ComponentUtils.getComponentByName('FightResultPanelSkin#btn_ok')?.stage))`,
  );
  await game.tap('FightResultPanelSkin#btn_ok');
}

/** Long ways through the game, as players go them. */
export const journeys: Record<string, Case> = {
  async 'a new player is led from the login to free play'({ open }) {
    const game = new Game((await open('index.html')).page);
    const tapUntil = async (condition: string) => {
      for (let taps = 0; !(await game.run(condition)); taps++) {
        assert.ok(taps < 100, `Taps don't lead to: ${condition}`);
        await game.touch({ x: 360, y: 520 });
        await game.page.waitForTimeout(300);
      }
    };
    await game.register();
    await game.until(isOpen('StartAnimationSkin'));
    await tapUntil(isOpen('ModifyRoleNameSkin'));
    const name = await game.run<string>(
      `ComponentUtils.getComponentByName('ModifyRoleNameSkin#edt_name').text`,
    );
    await game.tap('ModifyRoleNameSkin#btn_confirm');
    await game.until(`!${isOpen('ModifyRoleNameSkin')}`);
    await tapUntil(`layers.maskLayer.childByName('GUIDE_MASK')`);
    assert.equal(await game.run(`ComponentUtils.getComponentByName('MainUISkin#lb_name').text`), name);
    // Nothing but the target answers.
    await game.touch({ x: 660, y: 320 });
    await game.tap('MainUISkin#gp_avatar');
    await game.until(isOpen('PlayerInfoSkin'));
    assert.ok(!(await game.run(isOpen('FriendUISkin'))));
    await tapUntil(`!${isOpen('StoryViewSkin')} && !layers.maskLayer.childByName('GUIDE_MASK')`);
    await game.tap('PlayerInfoSkin#commonDaTanKuang#img_close');
    await game.until(`!${isOpen('PlayerInfoSkin')}`);
    // The first walk: a tap anywhere leads to the tile.
    await tapUntil('GameMVC.guidePy.serverGuideInfo[2]');
    const listen = async () => {
      await game.until(isOpen('StoryViewSkin'));
      await tapUntil(`!${isOpen('StoryViewSkin')}`);
    };
    await listen();
    const robber = `GameMVC.guajiPy.curLayerInfo.events.find(({ type }) => type === 1)`;
    const { x, y } = await game.run<{ x: number; y: number }>(
      `(({ x, y }) => ({ x, y }))(${robber}.position)`,
    );
    await game.run(`void GameMVC.guajiMed.guajiUI.map.handleTouchTap({ x: ${x}, y: ${y} })`);
    await game.tap('BaseEpViewSkin#gp_btns#0');
    await skipFight(game);
    const isThere = `GameMVC.guajiPy.curLayerInfo.events.some(({ position: at }) => at.x === ${x} && at.y === ${y})`;
    await game.until(`!GameMVC.fightPy.isInFight && !${isThere}`);
    await listen();
    await game.tap('GuajiViewSkin#gp_mainTask');
    await game.tap('GuajiMainTaskSkin#btn_get');
    await listen();
    await game.tap('MainUISkin#gp_bottom#2');
    await game.tap('HeroMainViewSkin#growth#gp_page#0#btn_upgrade');
    await game.until('GameMVC.guidePy.serverGuideInfo[3]');
    await game.run(`void MainJumpConfig.jumpTo('CITY')`);
    await game.tap('MainUISkin#btn_strong');
    await game.until(isOpen('StrongUISkin'));
  },

  async 'a wrong password is refused, and a lost connection comes back'({ open, disconnect }) {
    const { page, errors } = await open('index.html');
    const game = new Game(page);
    await game.enter();
    await page.reload();
    await game.until(isOpen('NoticeBoardPanelSkin'));
    await game.closeAll();
    await game.tap('BeforeLoginUISkin#btn_account');
    await game.until(isOpen('NewLoginUISkin'));
    const login = async (password: string) => {
      await game.run(`void (ComponentUtils.getComponentByName('NewLoginUISkin#ed_password').text = '')`);
      await game.tap('NewLoginUISkin#ed_password');
      await page.keyboard.type(password);
      await game.tap('NewLoginUISkin#btn_conform');
    };
    await login('wrong');
    await page.waitForTimeout(1500);
    assert.ok(await game.run(isOpen('NewLoginUISkin')));
    await login('secret');
    await game.until(`!${isOpen('NewLoginUISkin')}`);
    await game.closeAll();
    await game.until('GameMVC.loginPy.serverList.length');
    await game.tap('BeforeLoginUISkin#img_startGame');
    await game.arrive();
    disconnect(await game.run('GameMVC.playerPy.playerInfoVO.playerId'));
    // The player comes back as after a login.
    await game.until(`MainJumpConfig.getCurEvent() === 'GUAJI'`);
    await game.arrive();
    await game.tap('MainUISkin#btn_haoyou');
    await game.until(`ComponentUtils.getComponentByName('FriendUISkin#list_friends')?.dataProvider.length`);
    errors.length = 0;
  },

  async 'an account that comes in elsewhere leaves here'({ open }) {
    const here = new Game((await open('index.html')).page);
    await here.enter();
    const account = await here.run<string>('GameMVC.loginPy.userVO.username');
    const { page } = await open('index.html');
    const elsewhere = new Game(page);
    await elsewhere.tap('NewLoginInputSkin#btn_back');
    await elsewhere.until(isOpen('NewLoginUISkin'));
    for (const [field, text] of [
      ['ed_account', account],
      ['ed_password', 'secret'],
    ]) {
      await elsewhere.tap(`NewLoginUISkin#${field}`);
      await page.keyboard.type(text!);
    }
    await elsewhere.tap('NewLoginUISkin#btn_conform');
    // The notice comes once the server is known.
    await elsewhere.until(`!${isOpen('NewLoginUISkin')} && ${isOpen('NoticeBoardPanelSkin')}`);
    await elsewhere.closeAll();
    await elsewhere.tap('BeforeLoginUISkin#img_startGame');
    // Above everything, the lost connection too.
    await here.until(`stage.children.at(-1).children.some(part => part.skinName === 'CommonTipsDialogSkin')`);
    await here.page.waitForTimeout(3000);
    assert.ok(!(await here.run('Utils.Socket.isConnecting')));
  },
};
