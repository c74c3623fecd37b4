import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { EEntityType } from '../src/data/enums/economy.ts';
import { TaskType } from '../src/data/enums/task.ts';
import { settle } from '../src/engine/testing.ts';
import { playGame } from './playGame.ts';

// The server does what it was asked for, but its answer is lost with the line: what is gone there is known at the next
// login only.

const [TITLE, STRANGER] = [1, 20_003];
const FOOD = 90_009_003;

test('relics that were fed while the line broke are not offered as food again', async () => {
  const game = await playGame();
  const eater = [...GameMVC.heroThingPy.AllArtiInfo.values()].find(({ level }) => level === 1)!;
  const feedAll = async () => {
    await game.open('HeroThingMediator', 'ARTIFACT_PEIYANG', { vo: eater, mode: 1 });
    await game.tap('HeroArtifactPeiYangViewSkin#btn_auto');
    await game.tap('HeroArtifactPeiYangViewSkin#btn_oper');
  };
  game.holdReplies();
  await feedAll();
  game.player.earn([[EEntityType.EEntityTypeHeroArtifact, FOOD, 50]]);
  await game.disconnect();
  const { level } = eater;
  await feedAll();
  expect(game.toasts()).not.toContain('参数错误');
  expect(eater.level).toBeGreaterThan(level);
});

const cases: [what: string, shown: () => Iterable<string | number>, end: (one: any) => unknown][] = [
  ['mails', () => GameMVC.mailPy.mailList.keys(), uuid => GameMVC.mailPy.delMail({ uuid })],
  [
    'maps of treasures',
    () => GameMVC.guajiPy.treasures.AllMapInfo.keys(),
    uuid => GameMVC.guajiPy.treasures.OpenRiskMap(uuid),
  ],
  ['heroes of a run', () => GameMVC.dungeonPy.heroDict.keys(), () => GameMVC.dungeonPy.Restart(true)],
  [
    'the blacklist',
    () => GameMVC.friendPy.blackList.keys(),
    playerId => GameMVC.friendPy.TickOutBlackList(playerId),
  ],
  [
    'the worn title',
    () => [GameMVC.titlePy.titleInfo.code].filter(Boolean),
    code => GameMVC.titlePy.PutTitleDown(code),
  ],
  [
    'rewards of the pass',
    () => GameMVC.taskPy.readyLevels(TaskType.BraveBook),
    level => GameMVC.taskPy.getBraveLevelReward([level]),
  ],
];

test.each(cases)(
  '%s: what the server has ended while the line broke is over here, too',
  async (_what, shown, end) => {
    const game = await playGame(player => {
      player.level = 60;
      player.worn.titleCode = TITLE;
    });
    await GameMVC.friendPy.JoinBlackList(STRANGER);
    await GameMVC.dungeonPy.SelectInitHero([...GameMVC.heroPy.allHeroByUuid.keys()].slice(0, 1));
    const [first, ...others] = shown();
    expect(first).toBeTruthy();
    game.holdReplies();
    void end(first);
    await settle();
    await game.disconnect();
    expect([...shown()]).toEqual(others);
  },
);
