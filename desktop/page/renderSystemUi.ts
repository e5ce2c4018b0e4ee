import type { SystemUiItem } from "../ipc/messages";

type Press = (id: string, text: string | null) => void;

const SETTLING_MS = 1000;

/** Close to the pages' own look, but without their theme: it also stands on a page that has none. */
const STYLE = `
  :host { display: flex; flex-direction: column; align-items: flex-start; gap: 8px;
    font: 13px "Chakra Petch", system-ui, sans-serif; }
  dialog { width: 420px; padding: 16px; color: #f8f3ea; background: #121421;
    border: 1px solid #3a3e55; border-radius: 12px; }
  dialog::backdrop { background: rgb(0 0 0 / .5); }
  strong { font-size: 16px; font-weight: 600; }
  p { margin: 8px 0; overflow-wrap: anywhere; }
  [role=alert] { position: fixed; z-index: 1000; bottom: 16px; left: 50%; translate: -50%; margin: 0; padding: 12px 16px;
    color: #f8f3ea; background: #121421; border: 1px solid #ff5c7a; border-radius: 12px; }
  input, button { box-sizing: border-box; height: 34px; padding: 0 14px; font: inherit; color: #f8f3ea;
    background: #1f2233; border: 1px solid #3a3e55; border-radius: 8px; }
  input { width: 100%; margin-bottom: 12px; background: #0a0a0f; }
  menu { display: flex; justify-content: flex-end; gap: 8px; margin: 0; padding: 0; }
  button:disabled { color: #b0a9a5; background: none; }
  button[value=ok] { background: #2f6fe4; }
`;

/** An item never changes: it is removed and another one is added. */
const renderers: Record<SystemUiItem["type"], (item: SystemUiItem, press: Press) => HTMLElement> = {
  tray({ id, title, isDisabled = false }, press) {
    const entry = make("button", { textContent: title, disabled: true, onclick: () => press(id, "") });
    // A press of this moment was meant for the entry that was there: to pause, where it now says to resume.
    setTimeout(() => {
      entry.disabled = isDisabled;
    }, SETTLING_MS);
    return entry;
  },

  notification: ({ id, title, detail }, press) =>
    make("button", { textContent: `${title}: ${detail}`, onclick: () => press(id, "") }),

  notice: ({ title }) => make("p", { role: "alert", textContent: title }),

  dialog({ id, title, detail = "", path }, press) {
    const dialog = make("dialog", { ariaLabel: title });
    const file = make("input", { value: path ?? "", ariaLabel: "File" });
    const buttons = make("menu", {});
    buttons.append(
      make("button", { textContent: "Cancel", type: "button", onclick: () => dialog.close() }),
      make("button", { textContent: "OK", value: "ok" }),
    );
    const form = make("form", { method: "dialog" });
    form.append(make("strong", { textContent: title }), make("p", { textContent: detail }));
    form.append(...(path === undefined ? [] : [file]), buttons);
    dialog.onclose = () => {
      press(id, dialog.returnValue ? file.value : null);
      // A system's own dialog gives the window its focus back.
      window.dispatchEvent(new Event("focus"));
    };
    // The page sees no field behind the shadow root, and would take the "/" of a path for its shortcut.
    dialog.onkeydown = (event) => event.stopPropagation();
    dialog.append(form);
    return dialog;
  },
};

const shown = new Map<string, HTMLElement>();
let root: ShadowRoot | undefined;

/** Draws what the host shows beside the pages, apart from the page's own elements and styles. */
export function renderSystemUi(items: SystemUiItem[], press: Press): void {
  for (const [id, element] of shown) {
    if (items.some((item) => item.id === id)) continue;
    element.remove();
    shown.delete(id);
  }
  if (items.length === 0) return;
  root ??= openRoot();
  for (const [order, item] of items.entries()) {
    const element = shown.get(item.id) ?? renderers[item.type](item, press);
    // What comes and goes stands below the menu, which must not move under the pointer.
    element.style.order = String(item.type === "tray" ? order - items.length : order);
    if (shown.has(item.id)) continue;
    shown.set(item.id, element);
    root.append(element);
    if (element instanceof HTMLDialogElement) element.showModal();
  }
}

function openRoot(): ShadowRoot {
  const host = make("div", { id: "system-ui" });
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
