import { Pill } from "#ui/kit/Pill";

/** `isPaper` says that the panel's amounts are of simulated trades. */
export function PanelTitle({ title, isPaper = false }: { title: string; isPaper?: boolean }) {
  return (
    <>
      <h3>{title}</h3>
      {isPaper && <PaperPill />}
    </>
  );
}

export function PaperPill() {
  return (
    <Pill tone="warn" title="Simulated: no money was at stake">
      paper
    </Pill>
  );
}
