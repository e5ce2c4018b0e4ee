import { hashIndex } from "./hashIndex";
import { modelFamily, modelShortName, shorten } from "./modelNames";
import { type ClientKind, clientKinds, type SeatRecord, seatOf } from "./seatRecord";

type MaybeText = string | null | undefined;

/** What identifies who acted, as tool calls, forecasts and scores carry it. */
export interface ClientTrace {
  client?: MaybeText;
  model?: MaybeText;
  transport?: MaybeText;
  /** "panel": the AI panel of the market page. */
  source?: MaybeText;
}

/** Tell clients of no known kind apart. */
const seatPalette = ["#94A3B8", "#F472B6", "#A3E635", "#FB923C", "#67E8F9", "#FCA5A5"] as const;

const CLIENT_NAME_MAX = 18;

/** The first match wins. */
const kindPatterns: [RegExp, ClientKind][] = [
  [/^autopilot/, "autopilot"],
  [/claude[- ]code/, "claude-code"],
  [/cursor/, "cursor"],
  [/claude-ai|claude[- ]desktop/, "claude-desktop"],
  [/codex/, "codex"],
];

export function clientKind(name: MaybeText, transport?: MaybeText): ClientKind {
  const lowerName = (name ?? "").toLowerCase();
  const known = kindPatterns.find(([pattern]) => pattern.test(lowerName));
  if (known) return known[1];
  return transport && transport !== "mcp" ? "http" : "other";
}

/** The first word of a client's name. */
function clientShortName(name: MaybeText): string {
  const word = name?.trim().split(/\s+/)[0];
  return !word || word === "unknown" ? clientKinds.other.label : shorten(word, CLIENT_NAME_MAX);
}

export function clientSeat(trace: ClientTrace): SeatRecord {
  return trace.source === "panel" ? panelSeat(trace.model) : outsideSeat(trace);
}

function panelSeat(model: MaybeText): SeatRecord {
  const { label: name, color } = clientKinds.analyse;
  const seat = seatOf({ id: "analyse", kind: "analyse", name, model: modelFamily(model), color });
  return seat.model ? seat : { ...seat, label: `${name} · AI` };
}

function outsideSeat(trace: ClientTrace): SeatRecord {
  // Some callers name themselves where their model belongs.
  const isNamedAsModel = !trace.client?.trim() && clientKind(trace.model) !== "other";
  const client = (isNamedAsModel ? trace.model : trace.client)?.trim() ?? "";
  const model = isNamedAsModel ? null : trace.model;
  const kind = clientKind(client, trace.transport);
  const hasOwnName = kind === "other" || kind === "http";
  const name = hasOwnName ? clientShortName(client) : clientKinds[kind].label;
  return seatOf({
    id: `${kind}|${hasOwnName ? name : ""}`,
    kind,
    name,
    model: modelShortName(model || (kind === "autopilot" ? textInParentheses(client) : null)),
    color: kind === "other" ? colorOfName(name) : clientKinds[kind].color,
  });
}

/** Autopilot calls itself "Autopilot (claude-sonnet-4-5)". */
function textInParentheses(text: string): string | undefined {
  return /\(([^)]*)\)/.exec(text)?.[1];
}

function colorOfName(name: string): string {
  return seatPalette[hashIndex(name, seatPalette.length)] ?? clientKinds.other.color;
}
