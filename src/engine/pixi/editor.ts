import { stage } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import type { TextEditor } from '../text/TextInput.ts';

/** The browser's own field lies over ours while the player types: only it brings up the keyboard. */
export function makeEditor(canvas: HTMLCanvasElement): TextEditor {
  return {
    open(input, onInput, onClose) {
      const label = input.textDisplay;
      const field = document.createElement('input');
      const box = canvas.getBoundingClientRect();
      const from = label.localToStage(0, 0);
      const scale = stage.contentScale;
      field.type = input.password ? 'password' : 'text';
      field.value = input.text;
      if (input.maxChars) field.maxLength = input.maxChars;
      Object.assign(field.style, {
        position: 'fixed',
        left: `${box.left + from.x * scale}px`,
        top: `${box.top + from.y * scale}px`,
        width: `${label.width * scale}px`,
        height: `${Math.max(label.height, label.size * 1.3) * scale}px`,
        font: `${label.size * scale}px "Noto Sans CJK SC", "PingFang SC", sans-serif`,
        color: `#${label.textColor.toString(16).padStart(6, '0')}`,
        textAlign: label.textAlign,
        background: 'transparent',
        border: 'none',
        outline: 'none',
        padding: '0',
      });
      field.oninput = () => onInput(field.value);
      field.onkeydown = event => {
        if (event.key === 'Enter') field.blur();
      };
      const leave = () => field.blur();
      canvas.addEventListener('pointerdown', leave);
      input.on(Ev.REMOVED, leave);
      field.onblur = () => {
        canvas.removeEventListener('pointerdown', leave);
        input.off(Ev.REMOVED, leave);
        field.remove();
        // Some phones push the page up to make room for the keyboard, and leave it there.
        scrollTo(0, 0);
        onClose();
      };
      document.body.append(field);
      // Within the touch itself: phones bring up the keyboard for nothing else.
      field.focus();
    },
  };
}
