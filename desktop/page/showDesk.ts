/*
 * Brings the elements in a shadow root into line with the latest list of items: those whose id is
 * missing are removed, new ones are painted once, and the rest are only reordered. The map of
 * shown elements and the root outlive each call. Clicks and closed dialogs report back through
 * `press` with the item's id.
 */
import type { DeskItem } from "../wire/messages";

type Press = (id: string, text: string | null) => void;

/**
 * OK precedes Cancel in the form, which makes it the default button for Enter; the grid then
 * places it in column 3, to the right of Cancel. Title, detail and file field take the rows above
 * row 4.
 */
const STYLE = `
  :host { display: flex; flex-direction: column; align-items: flex-start; gap: 8px; font: 13px system-ui, sans-serif; }
  dialog { width: 420px; padding: 16px; color: #f8f3ea; background: #121421; border: 1px solid #3a3e55; border-radius: 12px; }
  dialog::backdrop { background: rgb(0 0 0 / .5); }
  form { display: grid; grid-template-columns: 1fr auto auto; gap: 8px; }
  form > :not(button) { grid-column: 1 / -1; margin: 0; overflow-wrap: anywhere; }
  button { grid-row: 4; }
  button[value=ok] { grid-column: 3; }
`;

/** Makes what the user sees of an item; an item never changes, it goes and another one comes. */
const painters: Record<DeskItem["place"], (item: DeskItem, press: Press) => HTMLElement> = {
  tray: ({ id, title, isDisabled = false }, press) =>
    make("button", { textContent: title, disabled: isDisabled, onclick: () => press(id, "") }),

  notice: ({ id, title, detail }, press) =>
    make("button", { textContent: `${title}: ${detail}`, onclick: () => press(id, "") }),

  question({ id, title, detail = "", path }, press) {
    // Created even without a path, but then left out of the form, so that OK reports an empty
    // text.
    const file = make("input", { value: path ?? "", ariaLabel: "File" });
    const form = make("form", { method: "dialog" });
    form.append(
      make("strong", { textContent: title }),
      make("p", { textContent: detail }),
      ...(path === undefined ? [] : [file]),
      make("button", { textContent: "OK", value: "ok" }),
      make("button", { textContent: "Cancel", value: "" }),
    );
    const dialog = make("dialog", { ariaLabel: title });
    // OK sets the return value to "ok" and reports the field's text. Cancel and Escape leave it
    // empty and report null.
    dialog.onclose = () => press(id, dialog.returnValue ? file.value : null);
    dialog.append(form);
    return dialog;
  },
};

const shown = new Map<string, HTMLElement>();
let root: ShadowRoot | undefined;

/** Draws what the host shows beside the pages, apart from the page's own elements and styles. */
export function showDesk(items: DeskItem[], press: Press): void {
  for (const [id, element] of shown) {
    if (items.some((item) => item.id === id)) continue;
    element.remove();
    shown.delete(id);
  }
  root ??= openRoot();
  for (const [order, item] of items.entries()) {
    // Looked up by id alone, so an element keeps the content and the `press` it was first painted
    // with.
    const element = shown.get(item.id) ?? painters[item.place](item, press);
    element.style.order = String(order);
    if (shown.has(item.id)) continue;
    shown.set(item.id, element);
    root.append(element);
    // Must follow the append, because `showModal` throws on a dialog outside the document.
    if (element instanceof HTMLDialogElement) element.showModal();
  }
}

function openRoot(): ShadowRoot {
  const host = make("div", { id: "desk" });
  // The root element exists even while the head is loading, when there is no body yet.
  document.documentElement.append(host);
  const shadow = host.attachShadow({ mode: "open" });
  shadow.append(make("style", { textContent: STYLE }));
  return shadow;
}

function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]>,
): HTMLElementTagNameMap[Tag] {
  return Object.assign(document.createElement(tag), properties);
}
