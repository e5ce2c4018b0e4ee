/*
 * Shows the field of signals with counters in its corners and a legend. React renders the markup,
 * while the moving picture lives in one mutable field object that the canvas loop and the signal
 * effect share. New signals become particles in that object without a render.
 */
import { useEffect, useRef, useState } from "react";
import type { CryptoPositionRecord, CryptoSeries } from "#model/engine/crypto";
import { formatNumber } from "#ui/kit/formatters";
import { useApp } from "#ui/shell/store/useApp";
import { useCurrentScannerStats } from "#ui/shell/store/useCurrentScannerStats";
import { type ConvergenceField, convergenceFieldLoop } from "../canvas/convergenceFieldLoop";
import { type FieldKind, kindColors } from "../canvas/fieldNodes";
import { hudColors } from "../canvas/hudCanvas";
import { spawnSignalParticle } from "../canvas/signalParticles";
import { createSignalTracker } from "../createSignalTracker";
import { countCreatedSince } from "../hudFigures";
import { formatWholeCents } from "../hudFormats";
import { HudPanel } from "./HudPanel";

interface FieldPanelProps {
  assets: CryptoSeries[];
  recent: CryptoPositionRecord[];
  bookGapCents: number | null;
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/**
 * Sources that aren't listed here fall back to the kind "asset" when their particle is made.
 */
const sourceKinds: Record<string, FieldKind> = { whale: "whale", momentum: "mom" };
const legend = {
  ASSET: hudColors.accent,
  WHALE: kindColors.whale,
  MOMENTUM: kindColors.mom,
  FILLED: hudColors.good,
};

export function FieldPanel({ assets, recent, bookGapCents }: FieldPanelProps) {
  const signals = useApp(({ signals }) => signals);
  const positions = useApp(({ positions }) => positions);
  const marketsTracked = useCurrentScannerStats()?.marketsTracked;
  // Read at render, so the two counts below age only when something renders the panel again.
  const nowMs = Date.now();
  // The order of the keys is the order on the page.
  const corners = {
    "SIGNALS / MIN": countCreatedSince(signals, nowMs - MINUTE_MS),
    "MARKETS SCANNED": formatNumber(marketsTracked),
    "TRADES / HR": countCreatedSince([...positions, ...recent], nowMs - HOUR_MS),
    "BOOK Δ GAMMA": formatWholeCents(bookGapCents),
  };
  return (
    <HudPanel label="CONVERGENCE FIELD — LIVE SIGNAL FLOW" className="tavrek-hud-field">
      <FieldCanvas assets={assets} />
      <dl className="tavrek-hud-corners">
        {Object.entries(corners).map(([label, figure]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{figure}</dd>
          </div>
        ))}
      </dl>
      <ul className="tavrek-hud-legend">
        {Object.entries(legend).map(([label, color]) => (
          <li key={label}>
            <i style={{ color }} />
            {label}
          </li>
        ))}
      </ul>
    </HudPanel>
  );
}

function FieldCanvas({ assets }: { assets: CryptoSeries[] }) {
  const signals = useApp(({ signals }) => signals);
  const canvas = useRef<HTMLCanvasElement>(null);
  // Lets the loop read the newest assets through a getter, so that new data doesn't restart the
  // animation.
  const latestAssets = useRef(assets);
  // Kept in state for its stable identity and changed in place; the setter is left out on purpose,
  // as no render depends on it.
  const [field] = useState<ConvergenceField>({ particles: [], nodes: [] });
  // React calls the factory once as an initializer and keeps the function that it returns, along
  // with the ids seen so far.
  const [pickNewSignals] = useState(createSignalTracker);

  useEffect(() => {
    latestAssets.current = assets;
  }, [assets]);

  // The loop's return value goes to React as the effect's cleanup.
  useEffect(() => convergenceFieldLoop(canvas.current, field, () => latestAssets.current), [field]);

  // The first list with entries yields no particles, since the tracker takes it as the past. Later
  // lists add at most eight each. While the field has no nodes, a particle aims at the centre.
  useEffect(() => {
    for (const { source } of pickNewSignals(signals)) {
      field.particles.push(spawnSignalParticle(canvas.current, sourceKinds[source] ?? "asset", field.nodes));
    }
  }, [signals, pickNewSignals, field]);

  return <canvas ref={canvas} role="img" aria-label="Signals flowing from the scanners into the engine" />;
}
