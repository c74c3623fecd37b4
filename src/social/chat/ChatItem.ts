import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { COMPONENT_ENUM } from '../../data/display/screens.ts';
import { EChatChannelType as Channel } from '../../data/enums/social.ts';
import { Group } from '../../engine/display/Group.ts';
import { HorizontalLayout } from '../../engine/display/layout.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label, type TextRun } from '../../engine/text/Label.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { breakRows, type RichPiece } from '../../ui/texts/LabelWithImage.ts';
import { isSystem, type ChatMessage } from './messages.ts';

const TEXT_WIDTH = 440;
const SIZE = 24;
const HEAD_ROOM = 92;
const EMOJI = 34;
/** #001# to #100# */
const emoji = /#(0(?!00)\d\d|100)#/;

export const emojiName = (number: string): string => `_chat_m_json.static_${number}`;

/** Texts, links and faces, in their order. */
function piecesOf(runs: readonly TextRun[]): RichPiece[] {
  return runs.flatMap(({ text, style = {} }) =>
    // Odd parts are the numbers of faces.
    text.split(emoji).map((part, index): RichPiece => {
      if (index % 2) {
        const data = { source: emojiName(part), width: EMOJI, height: EMOJI };
        return { type: COMPONENT_ENUM.IMAGE, data };
      }
      const data = { text: part, textColor: style.textColor, href: style.href };
      return { type: COMPONENT_ENUM.LABEL, data };
    }),
  );
}

/** One message: the others' on the left, the player's own on the right. */
export class ChatItem extends skinned('ChatItemSkin', ItemRenderer) {
  protected override childrenCreated(): void {
    this.head.addTapEvent(() => this.#openCard());
  }

  protected override dataChanged(): void {
    const message = this.data as ChatMessage;
    const { fromPlayer, channelType, textFlow } = message;
    const isNotice = isSystem(message);
    const isOwn = !isNotice && GameMVC.loginPy.isSelf(fromPlayer?.playerId);
    const isFar = channelType !== Channel.SameServer && channelType !== Channel.EChatChannelTypeGuild;
    const server = isFar && fromPlayer?.serverId ? `${fromPlayer.serverId}服  ` : '';
    this.lb_name.text = isNotice ? '系统' : `${server}${fromPlayer?.name ?? ''}`;
    this.head.updateData(fromPlayer ? { vo: fromPlayer } : { fixedHead: 'liaotian_img_xitong' });
    const side = isOwn ? { left: undefined, right: HEAD_ROOM } : { left: HEAD_ROOM, right: undefined };
    Object.assign(this.lb_name, side);
    Object.assign(this.gp_bubble, side);
    Object.assign(this.head, isOwn ? { left: undefined, right: 4 } : { left: 4, right: undefined });
    this.img_bubble.tint = isOwn ? colors.amberLight : isNotice ? colors.well : colors.white;
    this.#write(textFlow);
  }

  #write(runs: readonly TextRun[]): void {
    this.gp_text.removeAll();
    for (const row of breakRows(piecesOf(runs), TEXT_WIDTH, SIZE)) {
      const line = this.gp_text.add(new Group());
      line.layout = new HorizontalLayout({ verticalAlign: 'middle' });
      line.height = Math.max(SIZE * 1.3, row.some(piece => 'source' in piece) ? EMOJI : 0);
      for (const piece of row) {
        if ('source' in piece)
          line.add(Object.assign(new Image(piece.source), { width: EMOJI, height: EMOJI }));
        else line.add(this.#label(piece));
      }
    }
  }

  #label({
    text,
    textColor = colors.text,
    href,
  }: {
    text: string;
    textColor?: number | undefined;
    href?: string | undefined;
  }): Label {
    const label = Object.assign(new Label(), { text, textColor, size: SIZE, bold: Boolean(href) });
    const { channelType } = this.data as ChatMessage;
    if (href) label.onTap(() => GameMVC.mainPy.bindChatLinkJump(href, channelType ? { channelType } : {}));
    return label;
  }

  #openCard(): void {
    const { fromPlayer } = this.data as ChatMessage;
    const { loginPy, playerPy } = GameMVC;
    if (!fromPlayer || loginPy.isSelf(fromPlayer.playerId)) return;
    if (loginPy.loginGameVO.singleSign && !playerPy.isInSameServer(fromPlayer.serverId ?? 0))
      return tell('无法查看跨服玩家信息');
    facade().showSubView('FriendMediator', 'INFO', { playerId: fromPlayer.playerId, hideId: true });
  }
}
