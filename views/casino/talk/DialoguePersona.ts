import { defaultRng } from "../../kit/random";

export interface DialogueTopic {
  /** The question as the menu shows it. */
  ask: string;
  /** The answer, a box at a time. */
  say: readonly string[];
  /** Takes the menu's place after the answer. */
  next?: readonly DialogueTopic[];
}

export interface DialoguePersona {
  id: string;
  name: string;
  title: string;
  greet: readonly string[];
  bye: readonly string[];
  /** Said unprompted when the player is near. */
  barks: readonly string[];
  topics: readonly DialogueTopic[];
}

export function agentPersona(name: string): DialoguePersona {
  const answer = `${name} doesn't chat. It's one of your AI agents: it talks through its tool calls, and every one of them shows up on this floor as it happens.`;
  return {
    id: `agent:${name}`,
    name,
    title: "One of your AI agents",
    greet: ["..."],
    bye: ["..."],
    barks: [],
    topics: [{ ask: "Hello?", say: [answer] }],
  };
}

/** `t` runs from 0 to 1 over the lines. */
export function pickBark(lines: readonly string[], t = defaultRng()): string {
  return lines[Math.min(lines.length - 1, Math.floor(t * lines.length))] ?? "...";
}
