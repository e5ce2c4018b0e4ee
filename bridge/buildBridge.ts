/*
 * Turns the table of bridge members into an object with a group of functions for each of its
 * groups. A member's kind decides whether its function invokes, sends or listens. Requests go
 * through `invoke`, which a caller can replace to answer some of them itself, while commands and
 * subscriptions use the host directly.
 */
import type { IpcRenderer, IpcRendererEvent } from "electron";
import { type BridgeMember, bridgeMembers, channelOf } from "#model/bridge/bridgeMembers";
import type { DesktopBridge } from "#model/bridge/desktopBridge";

export type HostChannel = Pick<IpcRenderer, "invoke" | "send" | "on" | "off">;
export type Invoke = IpcRenderer["invoke"];

/** The object that pages know as `tavrek`: every function sends a message to the host, or subscribes to one of its pushes. */
export function buildBridge(
  host: HostChannel,
  invoke: Invoke = (...message) => host.invoke(...message),
): DesktopBridge {
  const groups = Object.entries(bridgeMembers).map(([group, members]) => {
    const functions = Object.entries<BridgeMember>(members).map(([name, member]) => [
      name,
      buildMember(host, invoke, group, name, member),
    ]);
    return [group, Object.fromEntries(functions)];
  });
  return Object.fromEntries(groups);
}

function buildMember(host: HostChannel, invoke: Invoke, group: string, name: string, member: BridgeMember) {
  switch (member.kind) {
    case "request":
      return (...args: unknown[]) => invoke(channelOf(group, name, member), ...member.pack(args));
    case "command":
      // Takes no arguments, so the event of a click that is wired straight to a command stays in
      // the page.
      return () => host.send(channelOf(group, name, member));
    case "subscription":
      return (callback: (payload: unknown) => void) => {
        // `off` finds a listener only by the same function, so each subscription keeps its own
        // wrapper for its end.
        const listener = (_event: IpcRendererEvent, payload: unknown) => callback(payload);
        host.on(member.push, listener);
        return () => void host.off(member.push, listener);
      };
  }
}
