/*
 * Collects application data through hooks and pushes it into the controller, rendering nothing
 * itself. State goes in as one snapshot through `ingest`, whenever a part of it changes. Events
 * take their own ways: activity records and script logs as they arrive, paydays when the tracker
 * finds one, and market reads on a timer while the engine runs. The subscriptions and timers
 * belong to one controller, and their effects return the cleanup that ends them.
 */
import { useEffect, useState } from "react";
import type { BotPosition } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { isWindowVisible } from "#ui/kit/windowVisibility";
import { activityBus } from "#ui/shell/activity/activityBus";
import { activityReplaySchedule, activityReplayWindowMs } from "#ui/shell/activity/activityReplaySchedule";
import { useAutopilotStatus } from "#ui/shell/ai/useAutopilotStatus";
import { useIsPractice } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { useCurrentScannerStats } from "#ui/shell/store/useCurrentScannerStats";
import { useEngineData } from "#ui/shell/store/useEngineData";
import type { StagedRecord } from "../beats/stagedEvents";
import { fetchMarkets, fetchSportsMarkets } from "../hostReaders";
import type { LiveViewController, LiveViewOptions, SavedBacktestRow } from "../liveView";
import { MilestoneTracker } from "../session/MilestoneTracker";
import { shortMarketLabel } from "../shortMarketLabel";

interface ViewFeedsProps extends Pick<LiveViewOptions, "wantsAutopilot" | "wantsSportsbook" | "extra"> {
  controller: LiveViewController;
}

const AUTOPILOT_POLL_MS = 20_000;
const SPORTSBOOK_POLL_MS = 90_000;
const FIRST_MARKET_READ_MS = 8000;
const MARKET_READ_PERIOD_MS = 300_000;

/** Nothing in the application saves backtests. */
const library: readonly SavedBacktestRow[] = [];

/** Feeds a view with data. A component of its own, so that moving positions don't render the toolbar. */
export function ViewFeeds(props: ViewFeedsProps) {
  const { controller, wantsSportsbook = false } = props;
  const isEngineRunning = useBackendRunning();
  useSnapshots(props);
  useEffect(() => streamActivity(controller), [controller]);
  usePaydays(controller);
  // Without a running engine the effect returns undefined, so there is nothing to clean up. When
  // the engine comes back, the timers start afresh, with the short first delay.
  useEffect(
    () => (wantsSportsbook && isEngineRunning ? readWantedMarkets(controller) : undefined),
    [controller, wantsSportsbook, isEngineRunning],
  );
  return null;
}

function useSnapshots({
  controller,
  wantsAutopilot = false,
  wantsSportsbook = false,
  extra,
}: ViewFeedsProps) {
  const { signals, signalsStatus, positions, positionsStatus, config, backend } = useApp();
  const engineStatus = backend.status;
  const account = useCurrentAccount();
  const scannerStats = useCurrentScannerStats();
  const isPractice = useIsPractice();
  const autopilot = useStagedAutopilot(wantsAutopilot);
  const sportsbook = useSportsbook(wantsSportsbook);

  // Sends the whole snapshot even if one value changed. `sportsbook` is left out while undefined
  // but sent when null, so a view can tell "no answer yet" from "can't be read". `extra` is spread
  // last and wins over a field of the same name; it is compared by identity, so a new object at
  // each render would ingest each time.
  useEffect(() => {
    controller.ingest({
      signals,
      signalsStatus,
      positions,
      positionsStatus,
      account,
      scannerStats,
      config,
      library,
      isPractice,
      engineStatus,
      autopilot,
      ...(sportsbook !== undefined && { sportsbook }),
      ...extra,
    });
  }, [
    controller,
    signals,
    signalsStatus,
    positions,
    positionsStatus,
    account,
    scannerStats,
    config,
    isPractice,
    engineStatus,
    autopilot,
    sportsbook,
    extra,
  ]);
}

/** Undefined until the first answer, null while it can't be read. */
function useStagedAutopilot(isEnabled: boolean) {
  const { current, asOf, loading } = useAutopilotStatus({ everyMs: AUTOPILOT_POLL_MS, isEnabled });
  if (loading) return undefined;
  // A set `asOf` marks the answer as one that no longer counts as current, and the view gets null
  // instead of old data.
  return asOf === null ? current : null;
}

/** As above, but the markets stand for one more period: an engine that restarts is soon back. */
function useSportsbook(isEnabled: boolean) {
  const options = { everyMs: SPORTSBOOK_POLL_MS, isEnabled };
  const { last, standIn, asOf, error, loading } = useEngineData(
    ["sportsMarkets"],
    fetchSportsMarkets,
    options,
  );
  // Loading with an earlier answer at hand goes on to the checks below, so a refresh doesn't blank
  // the markets.
  if (loading && !last) return undefined;
  if (error !== null) return null;
  // With an `asOf` 30 s back, 30,000 is below 90,000 and `last` stays. From 90 s on, `last` is
  // dropped and `standIn` takes its place. The age is worked out at render, so the switch shows
  // with the next one.
  const isOutdated = asOf !== null && Date.now() - asOf >= SPORTSBOOK_POLL_MS;
  return (isOutdated ? null : last) ?? standIn;
}

function usePaydays(controller: LiveViewController): void {
  const { positions, account } = useApp();
  // The initializer keeps one tracker across renders, so each check goes to the same instance as
  // the one before.
  const [tracker] = useState(() => new MilestoneTracker());
  useEffect(() => {
    const event = tracker.check(positions, account, labelOf, performance.now());
    if (event) controller.payday(event);
  }, [controller, tracker, positions, account]);
}

function labelOf({ ticker, title }: BotPosition): string {
  return shortMarketLabel(ticker, title);
}

/** Replays the recent past at a pace that can be watched, and passes on what is new at once. No record is in both. */
function streamActivity(controller: LiveViewController): () => void {
  // Log lines carry only a script's id, so names are learned from the activity records. A later
  // record with the same id replaces the name.
  const scriptNames = new Map<string, string>();
  const learnScriptName = ({ ev }: StagedRecord) => {
    if (ev.kind === "script" && ev.id && ev.name) scriptNames.set(ev.id, ev.name);
  };

  // The past is read and the bus joined below in one synchronous run, so no record can slip in
  // between. Names are learned from the whole past first, so a log line can be named before its
  // script's record has been replayed.
  const past = activityBus.recent(activityReplayWindowMs);
  past.forEach(learnScriptName);
  const timers = activityReplaySchedule(past).map(({ rec, delayMs }) =>
    setTimeout(() => controller.activity(rec, true), delayMs),
  );
  const leaveBus = activityBus.subscribe((record) => {
    learnScriptName(record);
    controller.activity(record, false);
  });
  const leaveLog = tavrek.scripts?.onLog?.(({ id, lines }) => {
    try {
      // A script whose name hasn't been learned is passed as null, and lines that are no array as
      // an empty list.
      controller.scriptLog?.(scriptNames.get(id) ?? null, Array.isArray(lines) ? lines : []);
    } catch {
      // A line that can't be staged is no reason to keep it from the other listeners.
    }
  });

  return () => {
    timers.forEach(clearTimeout);
    leaveBus();
    leaveLog?.();
  };
}

function readWantedMarkets(controller: LiveViewController): () => void {
  // Clearing the timers can't stop a fetch under way; this flag drops its answer after cleanup.
  let isAlive = true;
  const read = async () => {
    const conditionIds = controller.marketsWanted?.() ?? [];
    // A skipped read isn't made up for: it waits for the next tick of the interval.
    if (conditionIds.length === 0 || !isWindowVisible()) return;
    const markets = await fetchMarkets(conditionIds);
    if (markets && isAlive) controller.marketsRead?.(markets);
  };
  // Both timers count from now, so reads come at 8 s, 300 s, 600 s and so on.
  const first = setTimeout(read, FIRST_MARKET_READ_MS);
  const later = setInterval(read, MARKET_READ_PERIOD_MS);
  return () => {
    isAlive = false;
    clearTimeout(first);
    clearInterval(later);
  };
}
