import { Card } from "#ui/kit/Card";
import { MiniStat } from "#ui/kit/figures/MiniStat";
import { ShareableStatTile, StatTile } from "#ui/kit/figures/StatTile";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatUsd, formatUsdGrouped, formatUsdSigned } from "#ui/kit/formatters";
import { MarketLink } from "#ui/kit/market/MarketLink";
import { Pill } from "#ui/kit/Pill";
import { orderStatusClasses } from "#ui/kit/records/orderStatusClasses";
import { Sample } from "./Sample";

const orders = [
  { ticker: "Will the Fed cut rates in December?", status: "filled", costUsd: 74.4, pnlUsd: 5.84 },
  { ticker: "Bitcoin above $120,000 on October 31?", status: "partial", costUsd: 8184, pnlUsd: -20.12 },
  { ticker: "Will a named storm reach Florida?", status: "canceled", costUsd: null, pnlUsd: null },
  { ticker: "US inflation above 3.0% in September?", status: "error", costUsd: null, pnlUsd: null },
];

export function FigureSamples() {
  return (
    <>
      <Sample title="Tiles">
        <div className="tavrek-thirds">
          <StatTile label="Cash" value={formatUsd(1204.21)} hint="no accent" />
          <ShareableStatTile
            label="Session P&L"
            value="+$38.12"
            hint="good, shared"
            accent="good"
            shareText="+$38.12"
          />
          <StatTile label="Unrealised" value="-$12,480.07" hint="bad" accent="bad" />
          <StatTile label="Paper cash" value="$984.5" hint="warn" accent="warn" />
          <StatTile label="Balance" value={<ValueCell title="The engine is stopped" />} hint="missing" />
          <StatTile label="Volume" value="$128,491,204.5" hint="twelve characters and more" />
        </div>
      </Sample>
      <Sample title="Table">
        <Card header="Orders" footer="Only the result column is coloured.">
          <table className="tavrek-table">
            <thead>
              <tr>
                <th>Market</th>
                <th>Status</th>
                <th className="is-num">Cost</th>
                <th className="is-num">P&L</th>
              </tr>
            </thead>
            <tbody>
              {orders.map(({ ticker, status, costUsd, pnlUsd }) => (
                <tr key={ticker}>
                  <td className="is-grow">{ticker}</td>
                  <td>
                    <Pill tone={orderStatusClasses[status]}>{status}</Pill>
                  </td>
                  <td className="is-num">
                    <ValueCell v={costUsd} fmt={formatUsdGrouped} />
                  </td>
                  <td className="is-num">
                    <ValueCell
                      v={pnlUsd}
                      fmt={formatUsdSigned}
                      className={(pnlUsd ?? 0) < 0 ? "tavrek-loss" : "tavrek-win"}
                    />
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </Card>
      </Sample>
      <Sample title="Small figures">
        <div className="tavrek-ministats">
          <MiniStat label="Whales seen" value="1284" />
          <MiniStat label="Last scan" value="12s ago" />
        </div>
        <div className="kit-row">
          <MarketLink ticker="FEDCUT-25DEC" />
          <MarketLink ticker="FEDCUT-25DEC" label="Fed cut" />
          <MarketLink label="No market" />
        </div>
      </Sample>
    </>
  );
}
