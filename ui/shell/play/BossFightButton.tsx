/*
 * Draws a small version of the boss fight on a button and opens the arena on a click. Progress and
 * image are read here, and the image is handed on to the arena. The small canvas follows the
 * ambient tick, thinned out by `onMascotStep` to one drawing for each step of the mascot.
 */
import { type CSSProperties, useState } from "react";
import { onAmbientTick } from "../ambient/ambientThrottle";
import { IsolatedDialog } from "../crash/Isolated";
import { BossFightArena } from "./BossFightArena";
import { bossAt } from "./bossLadder";
import { drawBossScene } from "./drawBossScene";
import { MASCOT_STEP_MS } from "./mascotWalk";
import { useBossProgress } from "./useBossProgress";
import { useMascotCanvas } from "./useMascotCanvas";
import { useMascotImage } from "./useMascotImage";
import "./play.css";

/**
 * Given to the canvas and to `drawBossScene` alike; a change to one of them alone would cut or
 * misplace the scene.
 */
const WIDTH = 420;
const HEIGHT = 92;

/** The fight at a glance. A click opens the arena. */
export function BossFightButton() {
  const progress = useBossProgress();
  const sprite = useMascotImage();
  const [isArenaOpen, setIsArenaOpen] = useState(false);
  // Shared by the arena and the isolation around it, so either can close the dialog.
  const closeArena = () => setIsArenaOpen(false);
  const boss = bossAt(progress.idx);
  const canvas = useMascotCanvas(sprite, onMascotStep, ({ context, sprite, frame, nowMs }) =>
    drawBossScene(context, WIDTH, HEIGHT, sprite, frame, progress, nowMs, true),
  );
  return (
    <>
      <button
        type="button"
        className="tavrek-boss"
        style={{ "--boss": boss.color } as CSSProperties}
        title={`Boss fight — ${progress.won ? "all bosses defeated!" : boss.name}. Click for the arena.`}
        onClick={() => setIsArenaOpen(true)}
      >
        <canvas ref={canvas} width={WIDTH} height={HEIGHT} />
      </button>
      {isArenaOpen && (
        <IsolatedDialog onClose={closeArena}>
          <BossFightArena sprite={sprite} onClose={closeArena} />
        </IsolatedDialog>
      )}
    </>
  );
}

/** Calls back as often as the mascot takes a step, until the returned function is called. */
function onMascotStep(draw: (nowMs: number) => void): () => void {
  // NaN equals no number, so the first tick draws at once.
  let lastStep = Number.NaN;
  return onAmbientTick((nowMs) => {
    // With steps of 100 ms, ticks at 205 and 290 both fall into step 2 and draw once; a tick at
    // 301 begins step 3.
    const step = Math.floor(nowMs / MASCOT_STEP_MS);
    if (step === lastStep) return;
    lastStep = step;
    // Passes the time at which the step began, 200 rather than 205, so the scene's clock moves in
    // whole steps.
    draw(step * MASCOT_STEP_MS);
  });
}
