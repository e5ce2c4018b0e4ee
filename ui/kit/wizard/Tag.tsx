/*
 * Draws a label as a `Pill` with `caps`, turning "good" into its "win" tone and "muted" into
 * "neutral".
 */
import type { ReactNode } from "react";
import { Pill } from "../Pill";

export function Tag({ tone = "good", children }: { tone?: "good" | "muted"; children: ReactNode }) {
  return (
    <Pill caps tone={tone === "good" ? "win" : "neutral"}>
      {children}
    </Pill>
  );
}
