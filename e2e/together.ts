import assert from 'node:assert/strict';
import type { Case, Tools } from './browser.ts';
import { Game } from './game.ts';
import { skipFight } from './journey.ts';

const MODULES = { arena: 1901, expedition: 2301 };
const PRIVATE = 4;

/** Whether a text stands anywhere on the screen. */
const reads = (text: string) => `(function find({ visible, text, children = [] }) {
  return visible && (String(text ?? '').includes('${text}') || children.some(find));
})({ visible: true, children: [layers.mainLayer, layers.tabLayer, layers.panelLayer] })`;

/** A player with a name, for whom everything is open. */
async function join(open: Tools['open'], name: string): Promise<{ game: Game; id: number; name: string }> {
  const game = new Game((await open('index.html')).page);
  await game.enter();
  await game.run(`GameMVC.playerPy.changeName('${name}')`);
  await game.until(`GameMVC.playerPy.playerInfoVO.name === '${name}'`);
  for (const id of Object.values(MODULES))
    await game.run(`void Utils.UnlockMgr.forceChangeUnlockInfo(${id}, true)`);
  return { game, name, id: await game.run('GameMVC.playerPy.playerInfoVO.playerId') };
}

/** What players do with each other. */
export const together: Record<string, Case> = {
  async 'two players become friends, talk, share a guild and an expedition, and fight each other'({ open }) {
    const [ann, ben] = await Promise.all([join(open, '小安'), join(open, '阿本')]);

    await ann.game.run(`void GameMVC.friendPy.addFriend({ friendId: ${ben.id} })`);
    await ben.game.until(`GameMVC.friendPy.requestList.has(${ann.id})`);
    await ben.game.run(`void GameMVC.friendPy.agreeRequest({ friendId: ${ann.id} })`);
    await ann.game.until(`GameMVC.friendPy.friendList.has(${ben.id})`);
    await ann.game.tap('MainUISkin#btn_haoyou');
    await ann.game.until(reads(ben.name));
    await ann.game.closeAll();

    await ben.game.run(`void GameMVC.mainPy.SendMessage(${PRIVATE}, '晚上好', ${ann.id})`);
    await ann.game.until(`GameMVC.mainPy.getDataProvider(${PRIVATE}, ${ben.id}).length`);
    await ann.game.run(
      `void facade().showSubView('ChatMediator', 'CHAT', { NextChannelType: ${PRIVATE}, playerId: ${ben.id} })`,
    );
    await ann.game.until(reads('晚上好'));
    await ann.game.closeAll();

    await ann.game.run(
      `void GameMVC.guildPy.createGuildReq('晚风来信', '_guild_m_json.gonghui_icon_qizhi01')`,
    );
    await ann.game.until('GameMVC.guildPy.isInGuild()');
    const guild = await ann.game.run<number>('GameMVC.guildPy.guildDetail.guildId');
    await ben.game.run(`void GameMVC.guildPy.operationReq(6, ${guild})`);
    await ann.game.until(`GameMVC.guildPy.applyList.some(({ baseInfo }) => baseInfo.playerId === ${ben.id})`);
    await ann.game.run(`void GameMVC.guildPy.operationReq(8, ${ben.id})`);
    await ben.game.until('GameMVC.guildPy.isInGuild()');
    await ann.game.run(`void GameMVC.guildPy.SetNotice('今晚八点见')`);
    await ben.game.run(`void facade().showSubView('GuildMediator', 'MANAGER_VIEW')`);
    await ben.game.until(reads('今晚八点见'));
    await ben.game.closeAll();

    await ann.game.run(`void MainJumpConfig.jumpTo(${MODULES.expedition})`);
    await ann.game.until(`MainJumpConfig.getCurEvent() === '${MODULES.expedition}'`);
    await ann.game.run(`void GameMVC.teamExpePy.Create('同行', undefined)`);
    await ann.game.until('GameMVC.teamExpePy.isInTeam()');
    const team = await ann.game.run<number>('GameMVC.teamExpePy.team.id');
    assert.ok(!(await ben.game.run('GameMVC.teamExpePy.isInTeam()')));
    await ben.game.run(
      `void GameMVC.mainPy.bindChatLinkJump('[1,${team},${MODULES.expedition}]', { channelType: ${PRIVATE} })`,
    );
    for (const { game } of [ann, ben]) await game.until('GameMVC.teamExpePy.team.members.length === 2');
    await ben.game.closeAll();
    // Clouds hide the way there, and no battle begins behind them.
    for (const { game } of [ann, ben])
      await game.until(
        `MainJumpConfig.getCurEvent() === '${MODULES.expedition}' &&
          !GameRootLayer.gameLayer.isMenShow() && !GameRootLayer.gameLayer.isMiWuShow()`,
      );
    await ann.game.run('void GameMVC.teamExpePy.Challenge(1)');
    // Both are in the battle.
    for (const { game } of [ann, ben]) await game.until('GameMVC.fightPy.isInFight');
    for (const { game } of [ann, ben]) await skipFight(game);

    await ben.game.run('GameMVC.arenaPy.GetArenaInfo()');
    const rank = await ben.game.run<number>('GameMVC.arenaPy.arenaInfo.rank');
    await ann.game.run(`void GameMVC.arenaPy.Challenge(${rank})`);
    await skipFight(ann.game);
    await ben.game.run(`void MainJumpConfig.jumpTo(${MODULES.arena})`);
    await ben.game.tap('ArenaViewSkin#btn_record');
    await ben.game.until(reads(ann.name));
  },
};
