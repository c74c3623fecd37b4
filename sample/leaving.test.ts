import { GameMVC } from '../src/app/GameMVC.ts';
import { layers } from '../src/app/layers.ts';
import { isQuestion } from '../src/app/messages.ts';
import { settle, tap, texts } from '../src/engine/testing.ts';
import { openings } from './openings.ts';
import { eachPart, everyScreen } from './everyScreen.ts';
import { clear } from './playGame.ts';

/** What these bring is shown by their own screen, whenever that is open. */
const SEEN_THERE = [
  'touchGoldHand.TouchGold',
  'expedition.MopUpExpedition',
  'pet.ActivatePet',
  'magical.MagicalActivate',
];

let isRewarded = false;

everyScreen(
  'who leaves between tap and answer still reads what that has brought',
  (game, screen, say) =>
    eachPart(screen, async part => {
      const [from, release] = [game.sent.length, game.holdReplies()];
      const changes = () => game.sent.slice(from).filter(([name]) => !isQuestion(name.split('.')[1]!));
      isRewarded = false;
      tap(part);
      // Some play something before they ask.
      for (let tries = 0; tries < 4 && !changes().length; tries++) await settle(500);
      // A battle tells at its end what it has brought, to who has waited for it.
      const isBattle = GameMVC.fightPy.isInFight;
      openings.viewOf(screen)?.hide();
      await clear();
      await release();
      await settle(1500);
      const told = [
        ...layers.panelLayer.children.filter(child => 'hide' in child),
        ...texts(layers.popMsgLayer),
      ];
      const [[name] = ['']] = changes();
      if (isRewarded && !isBattle && !told.length && !SEEN_THERE.includes(name))
        say(`keeps the reward of ${name} to itself`);
    }),
  body => {
    const { clientReward = {} } = body as { clientReward?: object };
    isRewarded ||= Object.values(clientReward).some(list => Array.isArray(list) && list.length > 0);
    return body;
  },
);
