import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { SELECTFORM } from '../pickers/HeroSelectPanel.ts';
import type { Formation } from './HeroFormationPanel.ts';

/** Offers heroes for a slot of a saved team; `done` gets the slot where the chosen one stands now. */
export function chooseHero(teamId: number, pos: number, done?: (pos: number) => void): void {
  const { heroMutiTeamPy } = GameMVC;
  const slot = heroMutiTeamPy.getHeroByPos(teamId, pos) ? pos : heroMutiTeamPy.getFreePos(teamId);
  if (!slot) return;
  const btnFunc = async (uuid: string) => {
    if (await heroMutiTeamPy.changeHero(teamId, pos, uuid)) done?.(slot);
  };
  facade().showSubView('HeroMediator', 'SELECT', { type: SELECTFORM.HERO_MUTI_TEAM, teamId, pos, btnFunc });
}

/** Opens the battle positions of a saved team. */
export function arrangeTeam(teamId: number): void {
  const { heroMutiTeamPy } = GameMVC;
  const heroes = heroMutiTeamPy.getTeam(teamId)?.heroList ?? [];
  if (!heroes.length) return tell('该阵容没有上阵英雄');
  facade().showSubView('HeroMediator', 'FORMATION', {
    battlePosInfo: heroes.map(({ originalUuid = '', battlePos }) => ({ uuid: originalUuid, battlePos })),
    cb: (formation: Formation) => {
      const places = Object.entries(formation).flatMap(([pos, item]) =>
        item ? [{ uuid: heroMutiTeamPy.getMutilHeroUuid(item.info.uuid, teamId), pos: Number(pos) }] : [],
      );
      void heroMutiTeamPy.changeFormation(teamId, places);
    },
  });
}

/** Halos that a saved team lights, or the main team. */
export function showHalos(teamId: number): void {
  const { heroMutiTeamPy, heroPy } = GameMVC;
  const heroes = teamId ? (heroMutiTeamPy.getTeam(teamId)?.heroList ?? []) : heroPy.team;
  facade().showSubView('HeroMediator', 'HERO_HALO', { codeList: heroes.map(({ code }) => code) });
}
