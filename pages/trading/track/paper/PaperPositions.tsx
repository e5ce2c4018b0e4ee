/*
 * Shows the positions of a paper account in a table, with a chip on those that have settled. The
 * chip compares the side held with the resolved outcome to tell a win from a loss.
 */
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { Card } from "#ui/kit/Card";
import { formatCents1, formatContracts, formatUsdGrouped } from "#ui/kit/formatters";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import { Pill } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, PnlText, SideText } from "#ui/kit/records/tradeColumns";
import { MarketTitle } from "../MarketTitle";

export interface PaperPositionsProps {
  positions: WalletPosition[];
  onOpen: (conditionId: string) => void;
}

export function PaperPositions({ positions, onOpen }: PaperPositionsProps) {
  // Without positions the card is left out altogether, with no empty state in its place.
  if (positions.length === 0) return null;
  const columns: TableColumn<WalletPosition>[] = [
    {
      header: "Market",
      kind: "grow",
      cell: (position) => (
        <MarketTitle market={position} onOpen={onOpen}>
          {position.settled && <SettledChip position={position} />}
          <UnknownFieldsNote unknowns={position.unknowns} compact />
        </MarketTitle>
      ),
    },
    { header: "Side", cell: ({ side }) => <SideText side={side} /> },
    figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
    figureColumn("Avg cost", ({ avgCostCents }) => avgCostCents, { fmt: formatCents1 }),
    figureColumn("Mark", ({ markCents }) => markCents, { fmt: formatCents1 }),
    figureColumn("Value", ({ valueUsd }) => valueUsd, { fmt: formatUsdGrouped }),
    {
      header: "Unrealised",
      kind: "num",
      cell: ({ unrealizedPnlUsd }) => <PnlText value={unrealizedPnlUsd} />,
    },
  ];
  // The key needs the side as well as the market, because YES and NO of the same market would
  // otherwise share one key.
  return (
    <Card>
      <RecordTable
        columns={columns}
        rows={positions}
        keyOf={({ conditionId, side }) => `${conditionId} ${side}`}
      />
    </Card>
  );
}

function SettledChip({ position: { side, resolvedOutcome } }: { position: WalletPosition }) {
  // This check has to come first: a missing outcome never equals the side and would be shown as a
  // loss below. With an outcome known, NO held in a market resolved NO is a win.
  if (!resolvedOutcome) return <Pill>settled · outcome unknown</Pill>;
  return resolvedOutcome === side ? (
    <Pill tone="win">settled won</Pill>
  ) : (
    <Pill tone="loss">settled lost</Pill>
  );
}
