import { Copy, Download, X } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { copyCanvas, saveCanvas } from "#ui/kit/canvas/canvasFiles";
import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { IconButton } from "#ui/kit/IconButton";
import { useToast } from "#ui/kit/toasts/useToast";
import { PracticeNote, useIsPractice } from "../practice/PracticeNote";
import { useApp } from "../store/useApp";
import { useKnownAccount } from "../store/useKnownAccount";
import { drawStatsCard, STATS_CARD_HEIGHT, STATS_CARD_WIDTH } from "./drawStatsCard";
import { statsRecord } from "./statsRecord";
import { useMascotCanvas } from "./useMascotCanvas";
import { useMascotImage } from "./useMascotImage";
import "./statsCardModal.css";

const FILE_NAME = "tavrek-stats.png";

/** The account's results as a picture, to save or copy. It follows the account while it is open. */
export function StatsCardModal({ onClose }: { onClose: () => void }) {
  const positions = useApp(({ positions }) => positions);
  const stats = statsRecord(useKnownAccount(), positions);
  const isPractice = useIsPractice();
  const toast = useToast();
  const canvas = useMascotCanvas(useMascotImage(), onDisplayFrame, ({ context, sprite, frame }) =>
    drawStatsCard(context, sprite, frame, stats, isPractice),
  );

  const save = async () => {
    if (await saveCanvas(canvas.current, FILE_NAME)) toast.success(`Saved ${FILE_NAME}`);
  };
  const copy = async () => {
    try {
      if (await copyCanvas(canvas.current)) toast.success("Copied to clipboard");
    } catch {
      toast.error("Copy failed — use Save instead");
    }
  };

  return (
    <DialogLayer label="Stats card" maxWidth="max-content" onBackdropPress={onClose} onEscape={onClose}>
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
    </DialogLayer>
  );
}
