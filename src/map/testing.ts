import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { settle } from '../engine/testing.ts';
import { Component } from '../engine/ui/Component.ts';
import { playGame, STORY_HEARD } from '../../sample/playGame.ts';
import { EventPoint } from './engine/EventPoint.ts';
import { journeyOf } from '../../sample/server/journeys.ts';

/** A layer's file, its pictures and the clouds before it. */
const ENTRY = 3000;
/** Things open once in so many ms. */
const REST = 3000;

type Prepare = NonNullable<Parameters<typeof playGame>[0]>;

export const topPanel = (): any =>
  layers.panelLayer.children.findLast(child => child instanceof Component && child.visible);

/** The real game, with the player on the first layer of the sample world. */
export async function explore(prepare: Prepare = () => {}) {
  const game = await playGame(player => {
    player.guide[STORY_HEARD] = 1;
    prepare(player);
  });
  // Of an earlier test, whose clock may have been ahead.
  EventPoint.lastTriggerTime = 0;
  MainJumpConfig.jumpTo('GUAJI');
  await settle(ENTRY);
  const view = GameMVC.guajiMed.guajiUI!;
  const visit = journeyOf(game.player).visit(0);
  const put = (mark: string, position: { x: number; y: number }, dt?: number): void => {
    visit.put(mark, position, dt);
    game.push('risk.EventInfoP', { uuid: visit.uuid, event: visit.at(position)! });
  };
  return {
    ...game,
    view,
    /** Puts one of the sample world's happenings onto a tile. */
    put,
    /** Meets one of the happenings: gives the panel that opens. */
    async meet(mark: string, dt?: number) {
      const { x, y } = view.map.me.tile;
      put(mark, { x: x + 1, y }, dt);
      await settle(REST);
      view.map.handleTouchTap({ x: x + 1, y });
      await settle(1000);
      return topPanel();
    },
  };
}
