/*
 * Leads the user through setup, playing and saving, one phase on screen at a time. Rolling mounts
 * a take, whose effect starts the film on a canvas and, if wanted and possible, a recording of
 * that same canvas. At the film's end the recording travels up to be saved, and what came of it
 * returns to setup as a note. Leaving the playing phase unmounts the take, whose cleanup stops
 * film and recorder.
 */
import { type ReactNode, use, useEffect, useEffectEvent, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { errorText } from "#model/values/errorText";
import { holdsFocus, useFocusInside } from "#ui/kit/dialogs/useFocusInside";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { ProgressBar } from "#ui/kit/ProgressBar";
import { SharePrefixContext } from "#ui/kit/share/ShareButton";
import { blockPaletteShortcut } from "#ui/shell/shortcuts/useKeyboardShortcuts";
import { contextOf } from "../kit/stage/paintedTexture";
import { type FilmSet, playFilm } from "./playFilm";
import { pickRecorderFormat, Recording } from "./Recording";
import { PLAYER_LABEL, type TrailerSettings, TrailerSetup } from "./TrailerSetup";
import { buildTrailerTimeline, trailerFormats } from "./timeline";
import "./trailer.css";

interface TakeProps extends FilmSet {
  settings: TrailerSettings;
  firstSeed: number;
  /**
   * Called just when the recorder fails to start.
   */
  onNote: (note: string) => void;
  /** With the recording, if there is one. */
  onEnd: (recording: Recording | undefined) => void;
}

/** Plays a planned film of the live views over the whole window, and records it. */
export function TrailerPlayer({ onClose, ...set }: FilmSet & { onClose: () => void }) {
  const [phase, setPhase] = useState<"setup" | "playing" | "saving">("setup");
  const [settings, setSettings] = useState<TrailerSettings>({
    format: "reel",
    length: 30,
    shouldRecord: true,
  });
  const [note, setNote] = useState<string | null>(null);
  // Rolls so far. A take gets this minus one as its first seed: 0 on the first roll, 1 on the
  // second, which turns every camera move the other way.
  const [takes, setTakes] = useState(0);

  const roll = () => {
    setNote(null);
    setTakes(takes + 1);
    setPhase("playing");
  };

  // Without a recording the note stays as it is, so the word that recording is unavailable is
  // still there in setup.
  const finish = async (recording: Recording | undefined) => {
    if (recording) {
      // Set before the wait: Esc acts in the playing phase alone, so it can't interrupt a save.
      setPhase("saving");
      const kind = settings.format === "reel" ? "reel" : "trailer";
      setNote(await recording.save(`tavrek-wendrel-${kind}-${settings.length}s`));
    }
    setPhase("setup");
  };

  if (phase === "setup") {
    return (
      <TrailerSetup settings={settings} note={note} onChange={setSettings} onRoll={roll} onClose={onClose} />
    );
  }
  return (
    <PlayerLayer onEscape={() => phase === "playing" && setPhase("setup")}>
      {phase === "playing" ? (
        <Take {...set} settings={settings} firstSeed={takes - 1} onNote={setNote} onEnd={finish} />
      ) : (
        <LoadingNote text="Saving the recording…" />
      )}
    </PlayerLayer>
  );
}

function PlayerLayer({ onEscape, children }: { onEscape: () => void; children: ReactNode }) {
  const layer = useRef<HTMLDivElement>(null);
  useFocusInside(layer);
  useEffect(blockPaletteShortcut, []);

  // Sees the latest `onEscape`, and with it the current phase, though the listener below is added
  // once.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== "Escape" || !holdsFocus(layer.current)) return;
    event.stopPropagation();
    onEscape();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    // Capturing at the window stops Esc before it reaches anything inside the page.
    window.addEventListener("keydown", listener, true);
    return () => window.removeEventListener("keydown", listener, true);
  }, []);

  return createPortal(
    <div
      ref={layer}
      role="dialog"
      aria-modal="true"
      aria-label={PLAYER_LABEL}
      tabIndex={-1}
      className="trailer-layer"
    >
      {children}
    </div>,
    document.body,
  );
}

/** Plays the film once. Taken away sooner, it drops its recording. */
function Take({ settings, firstSeed, onNote, onEnd, ...set }: TakeProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [progress, setProgress] = useState(0);
  const { width, height } = trailerFormats[settings.format];
  const sharePrefix = use(SharePrefixContext);

  const start = useEffectEvent((screen: HTMLCanvasElement) => {
    let recording: Recording | undefined;
    const stopFilm = playFilm(
      contextOf(screen, { alpha: false }),
      buildTrailerTimeline(settings.length, firstSeed, sharePrefix),
      {
        ...set,
        onProgress: setProgress,
        // Reads `recording` when the film ends, not now, while it is still unset.
        onEnd: () => onEnd(recording),
      },
    );
    const format = settings.shouldRecord && pickRecorderFormat();
    try {
      if (format) recording = new Recording(screen, format);
    } catch (error) {
      onNote(`Recording is unavailable here (${errorText(error)}); playing without it.`);
    }
    // Also runs when a finished take gives way to the saving phase, so `stop` then comes a second
    // time, after the one in `save`.
    return () => {
      stopFilm();
      recording?.stop();
    };
  });
  // Runs once per mount, so progress updates don't restart the film.
  useEffect(() => (canvas.current ? start(canvas.current) : undefined), []);

  return (
    <div className="trailer-take">
      <canvas ref={canvas} width={width} height={height} />
      <ProgressBar fraction={progress} label="Trailer progress" />
    </div>
  );
}
