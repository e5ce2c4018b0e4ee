import { tavrek } from "../../../ui/bridge";
import { Card } from "../../../ui/kit/Card";
import { formatCents1, formatTime, formatUsdCompact } from "../../../ui/kit/formatters";
import { LoadingNote } from "../../../ui/kit/LoadingNote";
import { NoticeBox } from "../../../ui/kit/NoticeBox";
import { marketRefreshMs } from "../../../ui/kit/tables/terminalTables";
import { ValueCell } from "../../../ui/kit/ValueCell";
import { useEngineData } from "../../../ui/shell/store/useEngineData";
import "./marketPanels.css";

const TAPE_LENGTH = 30;

export function RecentTradesPanel({ conditionId }: { conditionId: string }) {
  const { data: tape } = useEngineData(
    () => tavrek.terminal.tape(conditionId, TAPE_LENGTH),
    marketRefreshMs,
    [conditionId],
  );
  if (!tape?.trades.length) {
    return (
      <Card header="Recent trades">
        <div className="tavrek-card-body">
          {tape ? <NoticeBox>{tape.note || "No trades."}</NoticeBox> : <LoadingNote />}
        </div>
      </Card>
    );
  }
  return (
    <Card header="Recent trades">
      <div className="tavrek-tape">
        <table className="tavrek-table">
          <thead>
            <tr>
              <th>Time</th>
              <th>Side</th>
              <th className="is-num">Price</th>
              <th className="is-num">Size</th>
              <th className="is-num">Value</th>
              <th className="is-num">Taker</th>
            </tr>
          </thead>
          <tbody>
            {tape.trades.map(({ ts, side, priceCents, size, notionalUsd, taker }, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: trades have no names, and equal ones may follow each other
              <tr key={index}>
                <td className="is-time">{formatTime(ts)}</td>
                <td className={side === "yes" ? "tavrek-win" : "tavrek-loss"}>{side.toUpperCase()}</td>
                <td className="is-num">
                  <ValueCell v={priceCents} fmt={formatCents1} />
                </td>
                <td className="is-num">
                  <ValueCell v={size} fmt={(contracts) => contracts.toLocaleString()} />
                </td>
                <td className="is-num">
                  <ValueCell v={notionalUsd} fmt={formatUsdCompact} />
                </td>
                <td className="is-num">{taker || <ValueCell />}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </Card>
  );
}
