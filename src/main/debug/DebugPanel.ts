import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { TextInput } from '../../engine/text/TextInput.ts';
import { Component } from '../../engine/ui/Component.ts';
import { PLUG_CONFIG, type Command } from './commands.ts';

/** A command with its fields. */
class DebugCommand extends skinned('DebugCommandSkin', Component) {
  readonly #fields: { name: string; isText: boolean; field: TextInput }[] = [];

  constructor(
    private readonly command: Command,
    private readonly panel: { close(): void },
  ) {
    super();
    this.createParts();
    this.lb_title.text = command.title;
    this.btn_ok.onTap(() => this.#run());
    for (const input of command.inputs ?? []) {
      const [name, , text = ''] = typeof input === 'string' ? [input] : input;
      const field = new TextInput();
      Object.assign(field, { skinName: 'TextInputSkin', percentWidth: 100, height: 56, prompt: name, text });
      this.gp_inputs.add(field);
      this.#fields.push({ name, isText: typeof input !== 'string', field });
    }
  }

  #run(): void {
    const values: Record<string, unknown> = {};
    for (const { name, isText, field } of this.#fields) {
      const { text } = field;
      if (!text) {
        UIActionManager.blink(field);
        return tell('请输入内容');
      }
      values[name] = isText ? text : Number(text);
    }
    if (!this.command.keeps) for (const { field } of this.#fields) field.text = '';
    this.command.run(values, this.panel);
  }
}

export function fillDebugPanel(rows: Group, panel: { close(): void }): void {
  rows.removeAll();
  for (const command of PLUG_CONFIG) rows.add(new DebugCommand(command, panel));
}
