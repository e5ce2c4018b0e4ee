/** From a page to the host, by kind. */
interface PageMessages {
  /** Awaits an answer with the same id. */
  invoke: { id: number; channel: string; args: unknown[] };
  send: { channel: string; args: unknown[] };
  /** The page has come into view. One that is covered still shows the window, as Electron's do. */
  seen: object;
  resized: object;
  /** The user followed a link that leads out of the pages. */
  openLink: { url: string };
  /** A notification that the page's browser is not allowed to show. */
  notify: { title: string; body: string };
  /** What a page in the user's own browser wants to find at the next start; null removes it. */
  store: { key: string; value: string | null };
  /** The user pressed an item of the system UI; null cancels it. */
  press: { item: string; text: string | null };
}

/** From the host to a page, by kind. */
interface HostMessages {
  answer: { id: number; value: unknown };
  failure: { id: number; reason: string };
  push: { channel: string; args: unknown[] };
  copy: { text: string };
  systemUi: { items: SystemUiItem[] };
}

type MessageOf<Table> = { [Kind in keyof Table]: { kind: Kind } & Table[Kind] }[keyof Table];

export type PageMessage = MessageOf<PageMessages>;
export type HostMessage = MessageOf<HostMessages>;

/**
 * Something that Electron would have the system show: an entry of the tray menu, a notification, a dialog. A notice
 * stays on the page.
 */
export interface SystemUiItem {
  id: string;
  type: "tray" | "notification" | "dialog" | "notice";
  title: string;
  detail?: string;
  /** The file that a dialog offers; the user may name another. */
  path?: string;
  isDisabled?: boolean;
}

/** In the address of the application's own window, as opposed to a tab of the user's browser. */
export const OWN_WINDOW_PARAM = "window";
