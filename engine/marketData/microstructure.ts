/*
 * Reports the spread of a market second by second from the time somebody began to look at it. No
 * sample is stored: only the start and the last request are remembered per market, and each report
 * works the spreads out again from the quotes of those moments. Requests themselves keep a
 * recording alive.
 */
import type { ContractSide, MicrostructureReport } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";

interface Recording {
  from: number;
  lastAskedAt: number;
}

const SAMPLE_EVERY_MS = 1000;
/** A longer gap between requests means that the user has left the market. */
const LEFT_AFTER_MS = 15_000;
const MAX_SAMPLES = 600;

/** Records the spread of a market for as long as somebody looks at it. */
export function createSpreadRecorder(world: World) {
  const recordings = new Map<string, Recording>();

  function follow(conditionId: string): Recording {
    const now = world.now();
    // Runs before the lookup below, so a market that is reopened after the gap starts a new
    // recording. It also clears out other markets that were left.
    for (const [id, { lastAskedAt }] of recordings)
      if (now - lastAskedAt > LEFT_AFTER_MS) recordings.delete(id);
    const recording = { from: recordings.get(conditionId)?.from ?? now, lastAskedAt: now };
    recordings.set(conditionId, recording);
    return recording;
  }

  return {
    report(market: Market, side: ContractSide): MicrostructureReport {
      const { conditionId } = market;
      const empty = { conditionId, side, points: [], medianSpreadCents: null, sampleCount: 0 };
      if (world.config.terminalOfflineMode) return { ...empty, source: "clob-ws", note: OFFLINE_NOTE };
      const { from } = follow(conditionId);
      const until = Math.min(world.now(), market.closesAt - 1);
      const points: { spread: number }[] = [];
      // Goes back from the newest second, so the cap of 600 drops the oldest samples and keeps ten
      // minutes.
      for (let at = until; at >= from && points.length < MAX_SAMPLES; at -= SAMPLE_EVERY_MS) {
        points.unshift({ spread: world.markets.quote(market, side, at).spreadCents });
      }
      // For an even count this takes the lower middle: index 1 of 4. Without samples the index is
      // -1, and the median is null.
      const sorted = points.map(({ spread }) => spread).sort((a, b) => a - b);
      return {
        conditionId,
        side,
        points,
        medianSpreadCents: sorted[Math.floor((sorted.length - 1) / 2)] ?? null,
        sampleCount: points.length,
        source: "clob-ws",
        note: points.length < 10 ? "Recording began when you opened this market." : null,
      };
    },
  };
}
