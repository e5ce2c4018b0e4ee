import { createContext } from "react";
import type { ReadableStore } from "#ui/state/store";
import type { AppStoreValue } from "./appStoreValue";
import type { LogLines } from "./logLines";

export const AppContext = createContext<ReadableStore<AppStoreValue> | null>(null);

/** A context of its own, so that a log line doesn't render the window. */
export const LogContext = createContext<LogLines | null>(null);
