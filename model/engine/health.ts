import type { Expected, Maybe } from "./maybe";

export interface ConnectionReport {
  rows: ConnectionRow[];
  /** Whether the network was tested too. */
  deep: boolean;
  checkedAt: string;
}

export interface ConnectionRow {
  id: string;
  label: string;
  status: "ok" | "warn" | "fail" | "off";
  detail: Expected<string>;
  fix: Maybe<string>;
  /** Only a deep check can test it. */
  network: boolean;
  /** Tested end to end. */
  tested: boolean;
  action: ConnectionAction | null;
}

export type ConnectionAction =
  { kind: "nav"; page: string; label: string } | { kind: "copy"; text: string; label: string };
