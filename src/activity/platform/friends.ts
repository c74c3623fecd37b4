/*
 * Sends a message to the player's friends on the platform when something worth telling has
 * happened. tellFriends looks up the text by the kind of event and stops if there is none;
 * pushMessageToFriends then asks for the list of friends and sends one request for each. The
 * stored mark that ends this for the day is set only once a message has got through.
 */
import { Utils } from '../../app/Utils.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { readRecord } from '../../engine/json.ts';
import { hasSucceeded } from '../../net/Http.ts';
import { pageParams } from '../../net/pageParams.ts';

interface Reply {
  ret: number | string;
  msg?: string;
  items?: { openid: string }[];
}

/**
 * Gives undefined for a refused request, after telling the player its msg if there is one. The
 * params come last in the query and so win over the page's values.
 */
async function request(params: object): Promise<Reply | undefined> {
  const { appid, openid, openkey, pf } = pageParams();
  const reply: Reply | undefined = await Utils.Http.toGet({ appid, openid, openkey, pf, ...params });
  if (hasSucceeded(reply)) return reply;
  if (reply?.msg) tell(reply.msg);
  return undefined;
}

/** Friends hear once a day, whatever happens first. The main screen begins the new day. */
const TOLD = 'msgTime';

async function pushMessageToFriends(content: string): Promise<void> {
  if (!Utils.agentConfig.other?.isJhb || Number(Utils.LocalStorageUtil.getItem(TOLD) ?? 0) >= 1) return;
  const { platform: zoneid, qua } = pageParams();
  const friends = (await request({ action: 'get_appFri' }))?.items ?? [];
  const message = { action: 'get_gameMsg', zoneid, msgtype: 3, content, qua: readRecord(qua).meybeQua };
  // The requests go out side by side. If none succeeds the mark stays unset, and the next event
  // tries again.
  for (const { openid: frd } of friends)
    void request({ ...message, frd }).then(reply => reply && Utils.LocalStorageUtil.setItem(TOLD, '1'));
}

/**
 * From 19 to 20 is news, since 2 > 1; from 21 to 29 is not.
 */
const tens = (level: number): number => Math.floor(level / 10);

interface News {
  playerLevelUp: { oldLevel: number; newLevel: number };
  areanChallenge: unknown;
  championAchievement: { id: number; targetId: number };
  worldKingRank: { oldLevel: number; curLevel: number };
}

/** What is worth telling, by what happened. */
const news: { [Kind in keyof News]: (data: News[Kind]) => string | false | 0 } = {
  playerLevelUp: ({ oldLevel, newLevel }) =>
    tens(newLevel) > tens(oldLevel) && `达到${newLevel}等级，快来一起打怪升级呀！`,
  areanChallenge: () => '你们的竞技场排名已经被我取代了，就问你服不服？',
  championAchievement: ({ id, targetId }) =>
    id % 10 === 0 && `永恒之塔已经挑战至${targetId}层了，抓紧时间和他交流一下经验吧。`,
  worldKingRank: ({ oldLevel, curLevel }) => {
    const { name } = (Config.worldKingLevelConfig() as Record<number, { name?: string }>)[curLevel] ?? {};
    // An oldLevel of 0 ends the chain with 0, which tellFriends takes as nothing to say.
    return oldLevel && curLevel > oldLevel && `在排位赛中达成${name}段位，赶紧上线挑战吧，可不能被人小瞧。`;
  },
};

/** Tells the player's friends on the platform how far they have come. */
export function tellFriends({ type, data }: { type: string; data?: unknown }): void {
  const content = news[type as keyof News]?.(data as never);
  if (content) void pushMessageToFriends(content);
}
