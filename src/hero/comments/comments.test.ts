/*
 * Drives the comment page through the real mediator, with HTTP requests answered from a table by
 * action name. open fills that table, shows the page for hero 105 and waits until the first
 * answers are in. Tests then change the answers, tap or move the clock, and look at the list, the
 * floating stream and the requests made.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { startHeroes } from '../testing.ts';
import type { HeroCommentView } from './HeroCommentView.ts';

/**
 * The time equals the id, so a higher id is a newer comment. Likes are text, as the page receives
 * them.
 */
const entry = (id: number, num = 0, more: object = {}) => ({
  player_id: id,
  name: `p${id}`,
  content: `c${id}`,
  num: String(num),
  strTime: String(id),
  ...more,
});

let answers: Record<string, unknown>;
/**
 * Names of the requests so far, in the order they were made.
 */
const asked = () => vi.mocked(Utils.Http.toGet).mock.calls.map(([{ action }]) => action);

async function open(...entries: object[]): Promise<HeroCommentView> {
  answers = {
    // A status of 0 may be left out.
    get_HeroStatus: { num: 7 },
    get_PlayerTup_hero: { ...entries },
    set_HerothumbsUp: {},
    set_PlayerTup_hero: {},
  };
  GameMVC.heroMed.showSubView(HeroMediator.SV.HERO_COMMENT, { info: { code: 105 } });
  // Time for the page to open; settle then lets the pending answers arrive.
  advance(700);
  await settle();
  return GameMVC.heroMed.getSubView(HeroMediator.SV.HERO_COMMENT)!;
}

beforeEach(() => {
  loadGenerated();
  startHeroes();
  GameMVC.loginPy = { serverSelect: { s_id: 1, area: 2 } } as never;
  GameMVC.playerPy.playerInfoVO.playerId = 99;
  // The table is read at each request, so a test can change an answer while the page is open.
  vi.spyOn(Utils.Http, 'toGet').mockImplementation(async ({ action }: any) => answers[action]);
  vi.spyOn(Utils.MsgUtils, 'addNumberEffect').mockReturnValue();
  // A new mediator for each test, so that no page of the test before is reused.
  facade().removeMediator(HeroMediator.N);
  facade().registerMediator((GameMVC.heroMed = new HeroMediator()));
});

const listed = (view: HeroCommentView): number[] =>
  view.comments.list_comments.dataProvider.map(({ comment }: any) => comment.id);

test('the three most liked stand in front, the others newest first; what lacks an author or a text is left out', async () => {
  const view = await open(
    entry(1, 5),
    entry(2),
    entry(3, 9),
    entry(4),
    entry(5, 5),
    entry(6, 0, { content: '' }),
    entry(7, 0, { name: undefined }),
  );
  // 3 leads with nine likes, and 5 goes before 1 because it is newer with equal likes. 4 and 2
  // follow by time, while 6 has no text and 7 no author.
  expect(listed(view)).toEqual([3, 5, 1, 4, 2]);
});

test('a comment is liked once, and moves up', async () => {
  const view = await open(entry(1, 1), entry(2, 1), entry(3, 1));
  // With one like each the order is 3, 2, 1, so the last cell is comment 1. Its second like takes
  // it to the front.
  const last = (view.comments.list_comments.cellAt(2) as any).btn_like;
  tap(last);
  tap(last);
  await settle();
  expect([asked().filter(action => action === 'set_PlayerTup_hero').length, listed(view)]).toEqual([
    1,
    [1, 3, 2],
  ]);
});

test('a like that got no answer does not count', async () => {
  const view = await open(entry(1, 3));
  // Undefined is what a request without an answer gives. Both counts, 3 for the comment and 7 for
  // the hero, must stay.
  answers.set_PlayerTup_hero = undefined;
  tap((view.comments.list_comments.cellAt(0) as any).btn_like);
  await settle();
  answers.set_HerothumbsUp = undefined;
  tap(view.comments.btn_like);
  await settle();
  expect(texts(view)).toEqual(expect.arrayContaining(['3', '7']));
  expect(Utils.MsgUtils.addNumberEffect).not.toHaveBeenCalled();
});

test('the hero is liked once', async () => {
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const view = await open();
  expect(view.comments.lb_empty.visible).toBe(true);
  answers.get_HeroStatus = { num: 8, status: 1 };
  tap(view.comments.btn_like);
  await settle();
  // The second tap brings only the notice, and the label stays at 8.
  tap(view.comments.btn_like);
  expect([view.comments.btn_like.label, toast.mock.calls]).toEqual(['8', [['已赞过此英雄']]]);
});

test('who opened the page without a line can like the hero when it is back', async () => {
  // The first two requests, made when the page opens, get nothing; later ones are answered from
  // the table again.
  vi.mocked(Utils.Http.toGet).mockResolvedValueOnce(undefined).mockResolvedValueOnce(undefined);
  const view = await open();
  // Long enough for the page to ask again by itself.
  advance(30_000);
  await settle();
  tap(view.comments.btn_like);
  await settle();
  expect(asked()).toContain('set_HerothumbsUp');
});

test('few comments float by once each, many go round again, and new ones go first', async () => {
  // Comment texts start with "c", which tells them from other texts in the stream.
  const afloat = (view: HeroCommentView) => texts(view.stream).filter(text => text.startsWith('c'));
  const few = await open(entry(1), entry(2));
  advance(3000);
  expect(afloat(few).sort()).toEqual(['c1', 'c2']);
  // Both have passed after 13 seconds in all, and neither comes back.
  advance(10_000);
  expect(afloat(few)).toEqual([]);
  few.hide();
  advance(1000);

  const many = Array.from({ length: 10 }, (_, index) => entry(index + 1));
  const view = await open(...many);
  advance(25_000);
  expect(afloat(view).length).toBeGreaterThan(0);
  // The new entry arrives with the next regular request, and has to float by soon after instead of
  // waiting behind the other ten.
  answers.get_PlayerTup_hero = { ...many, 10: entry(50) };
  advance(5000);
  await settle();
  advance(1800);
  expect(afloat(view)).toContain('c50');
});
