/*
 * Shows balance, session result and ROI of the current account, and offers them as a text to
 * share. `listFigures` turns the account into uniform records that carry both the raw number and
 * its formatted text. `AccountFigure` then decides by the raw number whether to show the text or a
 * mark with the reason for the gap. The share button appears when none of the values is missing,
 * so its text holds real figures throughout.
 */
import type { AccountSnapshot } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { sessionPnlUsd } from "#model/engine/sessionPnlUsd";
import { makerLinks, socialHandle } from "#model/product/productLinks";
import { joinClasses } from "#ui/glass/joinClasses";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatRoi, formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { ShareButton } from "#ui/kit/share/ShareButton";
import { useBackendRunning } from "../store/useBackendRunning";
import { useCurrentAccount } from "../store/useCurrentAccount";

/**
 * `value` decides whether the figure is missing and which tone it gets; `text` is what is shown.
 * With `isResult` the value is colored as gain or loss, which a balance is not.
 */
interface Figure {
  label: string;
  value: Maybe<number>;
  text: string;
  isResult?: boolean;
}

/** The wallet's balance, and what this session has made of it. */
export function AccountFigures() {
  const figures = listFigures(useCurrentAccount());
  // Taken by position, so this must keep the order in which `listFigures` returns them.
  const [balance, session, roi] = figures.map(({ text }) => text);
  return (
    <>
      <div className="tavrek-topfigures">
        {figures.map((figure) => (
          <AccountFigure key={figure.label} {...figure} />
        ))}
      </div>
      {figures.every(({ value }) => !isMissing(value)) && (
        <ShareButton
          size="xs"
          text={`Tavrek Wendrel: ${balance} balance · ${session} this session · ${roi} ROI. Free Polymarket auto-trader by ${socialHandle} · ${makerLinks.productPage}`}
        />
      )}
    </>
  );
}

function listFigures(account: AccountSnapshot | null): Figure[] {
  const balance = account?.totalUsd;
  const session = sessionPnlUsd(account);
  // Falls back to the overall ROI when the session's is null or undefined. A session ROI of 0 is a
  // result and stays.
  const roi = account?.sessionRoiPct ?? account?.roiPct;
  return [
    { label: "Balance", value: balance, text: formatUsd(balance) },
    { label: "Session P&L", value: session, text: formatUsd(session, { sign: true }), isResult: true },
    { label: "ROI", value: roi, text: formatRoi(roi), isResult: true },
  ];
}

function AccountFigure({ label, value, text, isResult }: Figure) {
  // Called before the early return, since React needs the same hooks in each render even when a
  // value appears or goes missing.
  const isEngineRunning = useBackendRunning();
  if (isMissing(value)) {
    return (
      <TopBarFigure
        label={label}
        value={missingMark}
        color="tavrek-missing"
        title={`Nobody could produce this value — ${missingReason(isEngineRunning)}.`}
      />
    );
  }
  return <TopBarFigure label={label} value={text} color={isResult ? pnlToneClass(value) : undefined} />;
}

/** An engine that runs may refuse, stay silent, or not have come to it yet. */
function missingReason(isEngineRunning: boolean): string {
  return isEngineRunning
    ? "the backend is running, but has not given it"
    : "the backend is not running, so no balance was read";
}

interface TopBarFigureProps {
  label: string;
  value: string;
  /** A class that colors the value: `tavrek-win`. */
  color?: string;
  title?: string;
}

function TopBarFigure({ label, value, color, title }: TopBarFigureProps) {
  return (
    <div className="tavrek-topfigure" title={title}>
      <span className="tavrek-label">{label}</span>
      <span className={joinClasses("tavrek-num", color)}>{value}</span>
    </div>
  );
}
