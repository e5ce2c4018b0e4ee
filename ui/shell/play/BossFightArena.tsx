/*
 * Shows the fight in a dialog: an animated canvas on top, then the current boss, the profit still
 * needed and the whole ladder. All of it is derived from `useBossProgress`, where `idx` is the
 * boss's place in the ladder and `won` switches the texts to their final form. The drawing is left
 * to `drawBossScene`, called through `useMascotCanvas` on display frames.
 */
import { Swords, X } from "lucide-react";
import type { CSSProperties } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { formatGrouped, formatNumber } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { bossAt, bossLadder } from "./bossLadder";
import type { BossProgress } from "./bossProgress";
import { drawBossScene } from "./drawBossScene";
import { useBossProgress } from "./useBossProgress";
import { useMascotCanvas } from "./useMascotCanvas";
import "./bossFightArena.css";

export interface BossFightArenaProps {
  onClose: () => void;
  /**
   * Loaded by the owner; may be null, and is then passed on as it is.
   */
  sprite: HTMLImageElement | null;
}

/**
 * The canvas's own pixels, used for its attributes and for the drawing, so both must change
 * together.
 */
const WIDTH = 880;
const HEIGHT = 380;

export function BossFightArena({ onClose, sprite }: BossFightArenaProps) {
  const progress = useBossProgress();
  const { idx, won, damageUsd } = progress;
  const { name, color, thresholdUsd } = bossAt(idx);
  // Receives the same `progress` as the texts below, so picture and figures tell the same story.
  const canvas = useMascotCanvas(sprite, onDisplayFrame, ({ context, sprite, frame, nowMs }) =>
    drawBossScene(context, WIDTH, HEIGHT, sprite, frame, progress, nowMs),
  );
  // The amount to go is the threshold minus the damage, held at 0 or above: 500 with a damage of
  // 120 leaves 380, and a damage of 510 shows 0, not -10. The place is `idx + 1`, because `idx`
  // counts from 0.
  return (
    <DialogLayer label="Boss Fight" maxWidth={672} onBackdropPress={onClose} onEscape={onClose}>
      <div className="tavrek-arena" style={{ "--boss": color } as CSSProperties}>
        <header className="tavrek-dialog-head">
          <Swords className="tavrek-icon" aria-hidden />
          <h2>Boss Fight</h2>
          <IconButton icon={X} label="Close" onClick={onClose} />
        </header>
        <canvas ref={canvas} width={WIDTH} height={HEIGHT} />
        <dl>
          <div>
            <dt className="tavrek-label">{won ? "Final boss" : `Boss ${idx + 1} of ${bossLadder.length}`}</dt>
            <dd className="tavrek-arena-boss">{name}</dd>
          </div>
          <div>
            <dt className="tavrek-label">{won ? "You beat them all" : "Profit to defeat"}</dt>
            <dd>
              {won ? "🏆 CHAMPION" : `$${formatGrouped(Math.max(0, thresholdUsd - damageUsd), 0, 2)} to go`}
            </dd>
          </div>
        </dl>
        <BossLadderRow progress={progress} />
        <p className="tavrek-hint">
          Your all-time profit is the damage. Keep trading green to take down {won ? "no one left!" : name}.
        </p>
      </div>
    </DialogLayer>
  );
}

/** One marker for each boss: those defeated and the one that is fought are lit. */
function BossLadderRow({ progress: { idx, won } }: { progress: BossProgress }) {
  // With `idx` 2, places 0 to 2 are lit and 2 is the current one; once `won`, all are lit and none
  // is current. Thresholds from 1000 on are shortened, so 2500 reads "2.5k" while 500 stays as it
  // is. The names are React keys and must be unique in the ladder.
  return (
    <ol className="tavrek-boss-ladder">
      {bossLadder.map(({ name, color, thresholdUsd }, place) => (
        <li
          key={name}
          title={`${name} · $${formatNumber(thresholdUsd)}`}
          className={joinClasses((place <= idx || won) && "is-lit", place === idx && !won && "is-current")}
          style={{ "--boss": color } as CSSProperties}
        >
          {thresholdUsd >= 1000 ? `${thresholdUsd / 1000}k` : thresholdUsd}
        </li>
      ))}
    </ol>
  );
}
