import { formatCount } from "#ui/kit/shortFormatters";
import { useApp } from "./useApp";

/** What the rows are of which none may go missing unnoticed, by the method that lists them. */
const rowNames = {
  positions: "position",
  scriptsList: "script",
  terminalPortfolio: "position",
  terminalPaperPortfolio: "position",
  terminalOrders: "order",
  terminalPaperOrders: "order",
  terminalOrderLog: "order",
  terminalStanding: "instruction",
  terminalFills: "fill",
} as const;

/** Says what is missing since the engine sent it in a form that nobody can read; null when all is there. */
export function useLostRows(...methods: (keyof typeof rowNames)[]): string | null {
  const lostRows = useApp(({ backend }) => backend.lostRows) ?? {};
  const missing = methods
    .filter((method) => lostRows[method])
    .map((method) => formatCount(lostRows[method], rowNames[method]));
  return missing.length > 0 ? `This page lacks ${missing.join(" and ")} that could not be read.` : null;
}
