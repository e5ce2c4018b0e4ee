import { createContext } from "react";
import type { LogEntry } from "#model/logs/logEntry";
import type { AppStoreValue } from "./appStoreValue";
import type { Followed } from "./published";

export const AppContext = createContext<Followed<AppStoreValue> | null>(null);

/** A context of its own, so that a log line doesn't render the window. */
export const LogContext = createContext<Followed<LogEntry[]> | null>(null);
