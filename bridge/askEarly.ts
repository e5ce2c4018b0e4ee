import { type BridgeMember, bridgeMembers } from "#model/bridge/bridgeMembers";
import { openingRequests } from "#model/bridge/openingRequests";
import { buildBridge, type HostChannel, type Invoke } from "./buildBridge";

/** Every push that may say something newer than an answer; those about the window don't. */
const newsFromHost = Object.values(bridgeMembers)
  .flatMap((members) => Object.values<BridgeMember>(members))
  .flatMap((member) => (member.kind === "subscription" ? [member.push] : []))
  .filter((push) => !push.startsWith("window:"));

/**
 * Sends the opening requests while the pages' code still loads. The returned function answers each of them once, as
 * long as the host has said nothing newer and the pages have not started.
 */
export function askEarly(host: HostChannel): Invoke {
  const answers = new Map<string, Promise<unknown>>();
  const forget = () => answers.clear();
  for (const push of newsFromHost) host.on(push, forget);
  addEventListener("DOMContentLoaded", forget);

  const early = buildBridge(host, (...message) => {
    const answer = host.invoke(...message);
    answers.set(JSON.stringify(message), answer);
    return answer;
  });
  // Whoever takes the answer learns of a failure.
  for (const ask of Object.values(openingRequests)) ask(early).catch(() => {});

  return (...message) => {
    // Recordings are too long to be compared.
    if (answers.size === 0) return host.invoke(...message);
    const question = JSON.stringify(message);
    const answer = answers.get(question) ?? host.invoke(...message);
    answers.delete(question);
    return answer;
  };
}
