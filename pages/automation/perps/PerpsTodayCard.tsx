/*
 * Shows the day's volume, fees, result and number of quotes, with buttons to cancel the quotes and
 * to flatten the positions. Figures come from the last status, while the check for a linked
 * account uses the current one. Both buttons go through the page's shared `run`, whose running
 * actions and unclear outcomes come back through `actions`.
 */
import { CircleX } from "lucide-react";
import type { PerpsStatus } from "#model/engine/perps";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatNumber, formatPnlUsd, formatUsd } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useIsPaper } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { StackedStat, signAccent } from "../widgets/stats";
import { formatLargeUsd } from "./perpsFormatters";
import type { PerpsActions } from "./usePerpsActions";

interface PerpsTodayCardProps {
  status: EngineData<PerpsStatus | null>;
  actions: PerpsActions;
}

/** Today's figures, and the two ways out. */
export function PerpsTodayCard({ status, actions }: PerpsTodayCardProps) {
  // `busy` holds the names of running actions and each button looks for its own, so a running
  // cancel doesn't block flatten.
  const { busy, unknownOutcome, run } = actions;
  // Paper disables flatten and explains why in its tooltip; cancel stays available.
  const isPaper = useIsPaper();
  // When there is no current status the account isn't taken as unlinked, so both buttons stay
  // usable on that count.
  const { current, last } = status;
  const today = last?.today;
  // Counts quotes across markets: two markets with 4 and 2 resting give 6. Without a status or a
  // market list the result is undefined and not 0, so the stat doesn't claim that no quotes exist.
  const quoteCount = last?.markets?.flatMap(({ resting }) => resting).length;
  // An engine that doesn't say may well have quotes and positions.
  const isUnlinked = current?.link?.linked === false;

  return (
    <Card className="perps-panel">
      <div className="perps-row">
        <div className="perps-figures">
          <StackedStat label="Volume today" value={formatLargeUsd(today?.volumeUsd)} />
          <StackedStat label="Fees" value={formatUsd(today?.feesUsd)} />
          <StackedStat
            label="Net P&L"
            value={formatPnlUsd(today?.netPnlUsd)}
            accent={signAccent(today?.netPnlUsd)}
          />
          <StackedStat label="Quotes" value={formatNumber(quoteCount)} />
        </div>
        <div className="tavrek-actions" {...ignoreRepeats}>
          <GlassButton
            isSmall
            icon={CircleX}
            disabled={isUnlinked || busy.includes("cancel")}
            isBusy={busy.includes("cancel")}
            onClick={() => run("cancel")}
          >
            Cancel my quotes
          </GlassButton>
          <GlassButton
            isSmall
            variant="danger"
            title={isPaper ? "The app is in Paper, where no real position is closed." : undefined}
            disabled={isUnlinked || isPaper || busy.includes("flatten")}
            isBusy={busy.includes("flatten")}
            onClick={() => run("flatten")}
          >
            Flatten all positions
          </GlassButton>
        </div>
      </div>
      <NoticeBox tone="warn">{unknownOutcome}</NoticeBox>
    </Card>
  );
}
