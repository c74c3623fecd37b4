import { expect, test } from 'vitest';
import './engine/kit.ts';
import './net/services.ts';
import { roster } from './roster.ts';

// The whole order, with the features that are still to come.
const order = {
  proxies: `
  playerPy loginPy mailPy friendPy fightPy heroPy petPy magicalArtifactPy heroSpiritPy heroThingPy guajiPy
  copyEntrancePy pvpEntrancePy mainPy shopPy rechargePy rankPy taskPy activityPy guildPy guildFarmPy
  backpackPy arenaPy manorPy stormWarPy worldKingPy battleZoneArenaPy teamExpePy teamEntrancePy championPy
  worldBossPy zoneBossProxy heroChallengePy heroChallenge2Py guildCollectPy guildBossPy guildWarPy
  guildInstancePy touchGoldHandPy smithyPy titlePy zzqPy luckyTablePy DeepNestPy dungeonPy tribeBattlePy
  peakWarPy fashionPy mountPy heroMutiTeamPy guidePy guildSkillPy`,
  mediators: `
  loadingMed loginMed mainMed cityMed fightMed guajiMed mailMed backpackMed copyEntranceMed pvpEntranceMed
  extEntranceMed friendMed shopyMed rechargeMed taskMed guideMed activityMed rankMed commonMed guildMed
  guildFarmMed heroMed heroThingMed arenaMed manorMed stormWarMed worldKingMed battleZoneArenaMed
  teamExpeMed teamPlayEntranceMed championMed petMed magicalArtifactMed heroSpiritMed guildCollectMed
  guildBossMed guildWarMed worldBossMed heroChallengeMed heroChallenge2Med guildSkillMed guildInstanceMed
  playerMed chatMed touchGoldHandMed strongMed handBookMed moduleOpenMed braveBookMed smithyMed titleMed
  zzqMed luckyTableMed DeepNestMed dungeonMed tribeBattleMed peakWarMed fashionMed mountMediator
  heroMutiTeamMed`,
};

test('stores stand behind those that they take, and mediators in the order in which they hear', () => {
  for (const kind of ['proxies', 'mediators'] as const) {
    const registered = roster[kind].map(([, alias]) => alias as string);
    const names = order[kind].trim().split(/\s+/);
    expect(registered).toEqual(names.filter(name => registered.includes(name)));
  }
});
