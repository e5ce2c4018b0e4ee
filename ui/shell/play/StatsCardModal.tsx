/*
 * Shows the account's results in a dialog, as a canvas picture that can be saved as a PNG or
 * copied. The outer component reads the store and turns account and positions into one record; as
 * long as there is none, it shows a sentence and a close button instead. With a record, the inner
 * component mounts the canvas, repaints it with the walking mascot, and gives that same canvas
 * element to the save and copy actions.
 */
import { Copy, Download, X } from "lucide-react";
import { useMemo } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { copyCanvas, saveCanvas } from "#ui/kit/canvas/canvasFiles";
import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { IconButton } from "#ui/kit/IconButton";
import { useToast } from "#ui/kit/toasts/useToast";
import { PracticeNote, useIsPractice } from "../practice/PracticeNote";
import { useApp } from "../store/useApp";
import { useBackendRunning } from "../store/useBackendRunning";
import { drawStatsCard, STATS_CARD_HEIGHT, STATS_CARD_WIDTH } from "./drawStatsCard";
import { type StatsRecord, statsRecord } from "./statsRecord";
import { useMascotCanvas } from "./useMascotCanvas";
import { useMascotImage } from "./useMascotImage";
import "./statsCardModal.css";

const FILE_NAME = "tavrek-stats.png";

/** The account's results as a picture, to save or copy. It follows the account while it is open. */
export function StatsCardModal({ onClose }: { onClose: () => void }) {
  const positions = useApp(({ positions }) => positions);
  const account = useApp(({ account }) => account);
  const isEngineRunning = useBackendRunning();
  const isLoaded = useApp(({ positionsStatus }) => positionsStatus.isLoaded);
  // Null until the positions are loaded and an account is there: a sum over a list still being
  // read would show a volume of $0 as if it were a result.
  const stats = useMemo(
    () => (isLoaded && account ? statsRecord(account, positions) : null),
    [isLoaded, account, positions],
  );
  return (
    <DialogLayer label="Stats card" maxWidth="max-content" onBackdropPress={onClose} onEscape={onClose}>
      {stats ? (
        <StatsCard stats={stats} onClose={onClose} />
      ) : (
        <div className="tavrek-stats-card">
          <p>
            {isEngineRunning
              ? "Your figures are still being read."
              : "The trading engine is not running, so nobody knows your figures."}
          </p>
          <GlassButton onClick={onClose}>Close</GlassButton>
        </div>
      )}
    </DialogLayer>
  );
}

/**
 * A component of its own, so that its hooks start together with the canvas. The effect in
 * `useMascotCanvas` looks the canvas up when it runs and does not run again just because a canvas
 * appears later.
 */
function StatsCard({ stats, onClose }: { stats: StatsRecord; onClose: () => void }) {
  const isPractice = useIsPractice();
  const toast = useToast();
  // `onDisplayFrame` is imported and so stays the same function, as the hook demands. The paint
  // callback may be new on each render, and the next drawing uses the latest `stats` and
  // `isPractice`.
  const canvas = useMascotCanvas(useMascotImage(), onDisplayFrame, ({ context, sprite, frame }) =>
    drawStatsCard(context, sprite, frame, stats, isPractice),
  );

  const save = async () => {
    if (await saveCanvas(canvas.current, FILE_NAME)) toast.success(`Saved ${FILE_NAME}`);
  };
  const copy = async () => {
    try {
      // Three outcomes: true brings the success toast, false (no picture) stays silent, and a
      // refusal by the clipboard lands in the catch.
      if (await copyCanvas(canvas.current)) toast.success("Copied to clipboard");
    } catch {
      toast.error("Copy failed — use Save instead");
    }
  };

  return (
    <div className="tavrek-stats-card">
      <canvas ref={canvas} width={STATS_CARD_WIDTH} height={STATS_CARD_HEIGHT} />
      <PracticeNote />
      <div className="tavrek-actions">
        <GlassButton variant="primary" icon={Download} onClick={save}>
          Save Image
        </GlassButton>
        <GlassButton icon={Copy} onClick={copy}>
          Copy
        </GlassButton>
        <IconButton icon={X} label="Close" onClick={onClose} />
      </div>
    </div>
  );
}
