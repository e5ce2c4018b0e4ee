import type { BrowserWindow } from "electron";
import type { AnswerOf, RequestName, SentArguments } from "#model/bridge/bridgeMembers";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { HostServices } from "../hostServices";

/** What a handler may use while it answers one request. */
export interface HandlerCall extends HostServices {
  /** The window whose page asked. */
  window: BrowserWindow | null;
}

export type Handler<Args extends unknown[], Answer> = (
  call: HandlerCall,
  ...sent: Args
) => Answer | Promise<Answer>;

/** Answers every request of one bridge group; a member that is missing fails the type check. */
export type GroupHandlers<G extends keyof DesktopBridge, Left extends PropertyKey = never> = {
  [M in Exclude<RequestName<G>, Left>]: Handler<SentArguments<G, M>, AnswerOf<G, M>>;
};
