import { Pill } from "./Pill";

/** Marks amounts for which no money was at stake. */
export function PaperPill() {
  return (
    <Pill tone="warn" title="Simulated: no money was at stake">
      paper
    </Pill>
  );
}
