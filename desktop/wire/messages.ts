/** What a page tells the host, by kind. */
interface PageMessages {
  /** Awaits an answer with the same id. */
  invoke: { id: number; channel: string; args: unknown[] };
  send: { channel: string; args: unknown[] };
  /** The user sees the page now, or no longer; sent when it opens and after every change. */
  seen: { isHidden: boolean };
  /** The browser gave the page's window another size. */
  resized: object;
  /** The user followed a link that leads out of the pages. */
  leave: { url: string };
  /** The user pressed something of the desk; null declines it. */
  press: { item: string; text: string | null };
}

/** What the host tells a page, by kind. */
interface HostMessages {
  answer: { id: number; value: unknown };
  failure: { id: number; reason: string };
  push: { channel: string; args: unknown[] };
  copy: { text: string };
  desk: { items: DeskItem[] };
}

type MessageOf<Table> = { [Kind in keyof Table]: { kind: Kind } & Table[Kind] }[keyof Table];

export type PageMessage = MessageOf<PageMessages>;
export type HostMessage = MessageOf<HostMessages>;

/** Something that Electron would show outside the pages: an entry of the tray menu, a notification, a dialog. */
export interface DeskItem {
  id: string;
  place: "tray" | "notice" | "question";
  title: string;
  detail?: string;
  /** The file that a dialog offers; the user may name another. */
  path?: string;
  isDisabled?: boolean;
}
