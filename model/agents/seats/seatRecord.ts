/** The kinds of AI client. "analyse" is the market page's own AI panel. */
export const clientKinds = {
  "claude-code": { label: "Claude Code", color: "#E07A50" },
  cursor: { label: "Cursor", color: "#E2E8F0" },
  "claude-desktop": { label: "Claude Desktop", color: "#F2C46D" },
  codex: { label: "Codex", color: "#34D399" },
  autopilot: { label: "Autopilot", color: "#C084FC" },
  http: { label: "HTTP agent", color: "#38BDF8" },
  analyse: { label: "Analyse", color: "#FDE047" },
  other: { label: "Agent", color: "#94A3B8" },
} as const;

export type ClientKind = keyof typeof clientKinds;

/** Who did something: one of the user's agents, or an AI client from outside. */
export interface SeatRecord {
  /** The same for every model of one agent or client. */
  id: string;
  /** One for each of its models. */
  seatId: string;
  /** "other" for an agent. */
  kind: ClientKind;
  name: string;
  /** In short. */
  model: string | null;
  /** The name, with the model where it is known. */
  label: string;
  /** "#" and six hexadecimal digits. */
  color: string;
  /** Only agents have one. */
  emoji?: string;
  /** What an agent would say of itself, from its guide. */
  motto?: string | null;
}

/** The seat's own label, with the emoji of an agent. */
export function seatLabel({ emoji, label }: SeatRecord): string {
  return emoji ? `${emoji} ${label}` : label;
}

/** Fills in what follows from the identity, the name and the model. */
export function seatOf(
  seat: Pick<SeatRecord, "id" | "kind" | "name" | "model" | "color" | "emoji" | "motto">,
): SeatRecord {
  const { id, name, model } = seat;
  return { ...seat, seatId: `${id}|${model ?? ""}`, label: model ? `${name} · ${model}` : name };
}
