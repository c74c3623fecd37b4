import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { Image } from '../../engine/ui/Image.ts';
import { BTN_STYLE, CommonTipsDialog } from './TipsDialog.ts';

/**
 * A question without whose answer nothing goes on: above all layers, also the closed door and the tutorial's mask. The
 * result takes it back.
 */
export function mustAnswer(commonTips: string, lead: () => void): () => void {
  const cover = new Group();
  const mask = new Image('common_bg_toumingdi_png');
  for (const part of [cover, mask]) part.percentWidth = part.percentHeight = 100;
  const dialog = new CommonTipsDialog();
  dialog.setUpdateParamsAfterCreated({
    commonTips,
    noOKBtn: true,
    btnStyle: { cancel: BTN_STYLE.CONFIRM },
    clickCB() {
      cover.removeSelf();
      lead();
    },
  });
  cover.add(mask);
  cover.add(dialog);
  stage.add(cover);
  return () => cover.removeSelf();
}
