import { PaperPill } from "#ui/kit/PaperPill";

/** `isPaper` says that the panel's amounts are of simulated trades. */
export function PanelTitle({ title, isPaper = false }: { title: string; isPaper?: boolean }) {
  return (
    <>
      <h3>{title}</h3>
      {isPaper && <PaperPill />}
    </>
  );
}
