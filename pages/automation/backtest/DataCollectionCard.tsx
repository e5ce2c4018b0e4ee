/*
 * Offers a switch for each recorder with its totals, an export button and a view of the latest
 * records. The switches read from and write to the app config, and the parent is told after a
 * successful change so that it can refresh the statistics it passes in. The export signals its
 * failures by throwing, and `useAction` puts them on screen with the prefix given at the call.
 * Whether the tables are open is the one piece of state kept by the card itself.
 */
import { Download, Table2 } from "lucide-react";
import { useState } from "react";
import type { CollectionStats } from "#model/engine/collectionStats";
import type { Maybe } from "#model/engine/maybe";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { formatNumber, missingMark } from "#ui/kit/formatters";
import { useAction } from "#ui/kit/useAction";
import { useConfig } from "#ui/shell/store/useConfig";
import { CollectedTables } from "./CollectedTables";
import { formatIsoMinute } from "./formatIsoMinute";
import { engineNotRunningText } from "./noDataTexts";

export interface DataCollectionCardProps {
  /**
   * Null when no statistics have been read; the card then still draws its switches.
   */
  stats: CollectionStats | null;
  isLoading: boolean;
  asOf: number | null;
  onRecorderChange: () => void;
}

interface Recorder {
  /**
   * The config setting behind the switch, also used as the React key, so it must differ between
   * recorders.
   */
  key: "crypto15mRecordSignals" | "mainRecordSignals";
  label: string;
  description: string;
  /**
   * Called with statistics present; the card handles their absence itself.
   */
  describeTotals: (stats: CollectionStats) => string;
}

/**
 * Adding an entry here is enough to get another switch with its totals, provided that its setting
 * is allowed by `key`.
 */
const recorders: Recorder[] = [
  {
    key: "crypto15mRecordSignals",
    label: "Collect crypto up/down data",
    description:
      "Records the ticks and outcome of every window while the app is open, for the interval selected on the Crypto page only. It places no orders and works with the crypto engine off. Crypto backtests run on this data.",
    // The last part brings its own separator, as in "1,200 windows · 9,000 ticks · last 03-04
    // 05:06 UTC".
    describeTotals: ({ c15 }) =>
      `${formatNumber(c15.windows)} windows · ${formatNumber(c15.ticks)} ticks${describeLast(c15.lastAt)}`,
  },
  {
    key: "mainRecordSignals",
    label: "Collect whale + momentum signals",
    description:
      "Records whale prints and momentum clusters with their outcomes while the app is open, and buys nothing. While trading is on, scanning stays on regardless: the engine can’t follow signals it never sees.",
    // A count can be null and then shows as a dash: 3 whales and unknown alerts give "3 whale
    // signals · — momentum".
    describeTotals: ({ main }) =>
      `${formatNumber(main.whales)} whale signals · ${formatNumber(main.alerts)} momentum${describeLast(main.lastAt)}`,
  },
];

/** The switches of the two recorders, and what they have collected. */
export function DataCollectionCard({ stats, isLoading, asOf, onRecorderChange }: DataCollectionCardProps) {
  const config = useConfig();
  const changeConfig = useConfigChange();
  const [showsData, setShowsData] = useState(false);
  const { isBusy: isExporting, run } = useAction();

  // Waits for the config change and reports it if it went through, so a refused change causes no
  // refresh.
  const switchRecorder = async ({ key }: Recorder, isOn: boolean) => {
    if (await changeConfig({ [key]: isOn })) onRecorderChange();
  };

  // Totals already read stay visible during a reload. Without any, the line shows an ellipsis
  // while loading and the missing mark afterwards. The tables also need statistics, so opening
  // them early shows them as soon as these arrive.
  return (
    <>
      <Card
        header={
          <>
            <h3>Data collection</h3>
            <AsOf at={asOf} />
            <div className="tavrek-actions">
              <GlassButton
                isSmall
                icon={Download}
                disabled={isExporting}
                onClick={() => run(exportCollectedData, { errorPrefix: "Export failed: " })}
              >
                {isExporting ? "Exporting…" : "Export CSV (all collected data)"}
              </GlassButton>
              <GlassButton
                isSmall
                icon={Table2}
                aria-expanded={showsData}
                onClick={() => setShowsData(!showsData)}
              >
                {showsData ? "Hide collected data" : "View collected data"}
              </GlassButton>
            </div>
          </>
        }
      >
        <div className="backtest-recorders">
          {recorders.map((recorder) => (
            <div key={recorder.key}>
              <ToggleRow
                label={recorder.label}
                description={recorder.description}
                checked={config[recorder.key]}
                onChange={(isOn) => switchRecorder(recorder, isOn)}
              />
              <p>{stats ? recorder.describeTotals(stats) : isLoading ? "…" : missingMark}</p>
            </div>
          ))}
        </div>
      </Card>
      {showsData && stats && <CollectedTables stats={stats} />}
    </>
  );
}

/** The host opens the folder that was written. */
async function exportCollectedData(): Promise<void> {
  // Neither empty answer rejects by itself, so both are turned into errors here; otherwise an
  // export that wrote nothing would pass as a success. Null means that no engine answered.
  const reply = await tavrek.trading.exportData();
  if (!reply) throw new Error(engineNotRunningText);
  if (!reply.dir) throw new Error("The engine named no folder.");
}

/**
 * Includes the leading separator, so a recorder without entries adds nothing to the line. The time
 * 2025-03-04T05:06:07Z gives " · last 03-04 05:06 UTC".
 */
function describeLast(at: Maybe<string>): string {
  return at ? ` · last ${formatIsoMinute(at)} UTC` : "";
}
