import { createContext } from "react";
import type { ReadableStore } from "#ui/state/store";
import type { AppStoreValue } from "./appStoreValue";
import type { EngineAnswers } from "./engineAnswers";
import type { LogLines } from "./logLines";

export interface AppSource extends ReadableStore<AppStoreValue> {
  /** What pages asked the engine for themselves. */
  readonly answers: EngineAnswers;
}

export const AppContext = createContext<AppSource | null>(null);

/** A context of its own, so that a log line doesn't render the window. */
export const LogContext = createContext<LogLines | null>(null);
