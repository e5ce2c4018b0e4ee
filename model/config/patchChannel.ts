/** Who asks the engine for other settings: an AI agent, the user's chat, a strategy script. */
export type PatchChannel = "mcp" | "remote" | "script";

/** Called for every key that was dropped, with the reason. */
export type DropReport = (key: string, reason: string) => void;
