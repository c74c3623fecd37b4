import { BasePanel } from '../../app/BaseFull.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HELP_CONST } from '../../data/display/help.ts';
import { registerClass } from '../../engine/classes.ts';
import { format } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { parseMarkup } from '../../engine/text/markup.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

class HelpItem extends skinned('CommonItemHelpSkin', ItemRenderer)<TextRun[]> {
  protected override dataChanged(): void {
    this.lb_desc.textFlow = this.data;
  }
}

/** Runs up to one that is a line break. */
function linesOf(runs: readonly TextRun[]): TextRun[][] {
  const lines: TextRun[][] = [[]];
  for (const run of runs) {
    if (run.text === '\n') lines.push([]);
    else lines.at(-1)!.push(run);
  }
  return lines.filter(line => line.length);
}

/** The rules of a module. */
export class HelpDialog extends skinned('HelpDialogSkin', BasePanel) {
  constructor(private readonly params: { text?: string | TextRun[]; moduleId?: number } = {}) {
    super();
  }

  protected override childrenCreated(): void {
    this.list_desc.show(HelpItem, linesOf(this.#runs()));
  }

  #runs(): TextRun[] {
    const { text, moduleId } = this.params;
    if (Array.isArray(text)) return text;
    if (text) return parseMarkup(text);
    // What unlocks the module stands in some of the texts.
    const [, ...values] = readCell(Config.unlockConfig()[moduleId ?? 0]?.condition);
    return parseMarkup(format(HELP_CONST[moduleId ?? 0]?.content ?? '', values));
  }
}
registerClass('HelpDialog', HelpDialog);

/** As a listener: `btn_help.onTap(showHelp(MODULE.Arena))`. */
export const showHelp = (moduleId: number) => (): void =>
  PopUpManager.addPopUp({ obj: new HelpDialog({ moduleId }) });
