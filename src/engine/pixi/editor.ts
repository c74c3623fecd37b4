import { stage } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import type { TextEditor } from '../text/TextInput.ts';

/** Points of the page between the field and the keyboard. */
const ABOVE_KEYBOARD = 16;

/** The browser's own field lies over ours while the player types: only it brings up the keyboard. */
export function makeEditor(canvas: HTMLCanvasElement): TextEditor {
  return {
    open(input, onInput, onClose) {
      const label = input.textDisplay;
      const field = document.createElement(input.multiline ? 'textarea' : 'input');
      const from = label.localToStage(0, 0);
      const scale = stage.contentScale;
      const height = Math.max(label.height, label.size * 1.3) * scale;
      // The keyboard covers the lower half of the page: the game moves up until the field is seen.
      const place = () => {
        scrollTo(0, 0);
        canvas.style.transform = '';
        const box = canvas.getBoundingClientRect();
        const top = box.top + from.y * scale;
        const hidden = Math.max(0, top + height + ABOVE_KEYBOARD - (visualViewport?.height ?? innerHeight));
        if (hidden) canvas.style.transform = `translateY(${-hidden}px)`;
        field.style.left = `${box.left + from.x * scale}px`;
        field.style.top = `${top - hidden}px`;
      };
      if (field instanceof HTMLInputElement) field.type = input.password ? 'password' : 'text';
      field.value = input.text;
      // Names, codes and passwords are meant as they are typed.
      Object.assign(field, { autocapitalize: 'off', autocomplete: 'off', spellcheck: false });
      field.setAttribute('autocorrect', 'off');
      Object.assign(field.style, {
        position: 'fixed',
        width: `${label.width * scale}px`,
        height: `${height}px`,
        font: `${label.size * scale}px "Noto Sans CJK SC", "PingFang SC", sans-serif`,
        color: `#${label.textColor.toString(16).padStart(6, '0')}`,
        textAlign: label.textAlign,
        background: 'transparent',
        border: 'none',
        outline: 'none',
        padding: '0',
        resize: 'none',
      });
      const take = () => {
        onInput(field.value);
        // The game may have refused characters, or put a number back into its limits. The field itself has none:
        // some phones would count the Latin letters that a Chinese word is typed with.
        if (field.value !== input.text) field.value = input.text;
      };
      // Chinese is typed in Latin letters first: those are nobody's text yet. Older iPhones don't say so in their events.
      let isComposing = false;
      const compose = ({ type }: Event) => {
        isComposing = type === 'compositionstart';
        if (!isComposing) take();
      };
      field.addEventListener('compositionstart', compose);
      field.addEventListener('compositionend', compose);
      field.oninput = () => isComposing || take();
      field.onkeydown = (event: KeyboardEvent) => {
        // 229 is a key that went into a word. Safari tells of it when the word has ended already.
        if (event.key === 'Enter' && event.keyCode !== 229) field.blur();
      };
      const leave = () => field.blur();
      canvas.addEventListener('pointerdown', leave);
      input.on(Ev.REMOVED, leave);
      visualViewport?.addEventListener('resize', place);
      field.onblur = () => {
        canvas.removeEventListener('pointerdown', leave);
        input.off(Ev.REMOVED, leave);
        field.remove();
        visualViewport?.removeEventListener('resize', place);
        canvas.style.transform = '';
        scrollTo(0, 0);
        onClose();
      };
      document.body.append(field);
      place();
      // Within the touch itself: phones bring up the keyboard for nothing else.
      field.focus();
    },
  };
}
