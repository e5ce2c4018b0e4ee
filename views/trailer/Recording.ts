import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { onWindowVisibilityChange } from "#ui/kit/windowVisibility";

export interface RecorderFormat {
  type: string;
  ext: "mp4" | "webm";
}

const FRAMES_PER_S = 30;
const BITS_PER_S = 16_000_000;
const CHUNK_MS = 1000;

/** The best first. */
const recorderFormats: RecorderFormat[] = [
  { type: "video/mp4;codecs=avc1", ext: "mp4" },
  { type: "video/mp4", ext: "mp4" },
  { type: "video/webm;codecs=vp9", ext: "webm" },
  { type: "video/webm;codecs=vp8", ext: "webm" },
  { type: "video/webm", ext: "webm" },
];

/** Undefined where nothing can be recorded. */
export function pickRecorderFormat(): RecorderFormat | undefined {
  return recorderFormats.find(({ type }) => globalThis.MediaRecorder?.isTypeSupported(type));
}

/** Records a canvas from the moment it is made, and throws if it can't. */
export class Recording {
  readonly #recorder: MediaRecorder;
  readonly #format: RecorderFormat;
  readonly #chunks: Blob[] = [];
  /** Resolves after the last chunk. */
  readonly #stopped: Promise<unknown>;
  readonly #unsubscribe: () => void;
  #hasBrokenOff = false;

  constructor(canvas: HTMLCanvasElement, format: RecorderFormat) {
    const recorder = new MediaRecorder(canvas.captureStream(FRAMES_PER_S), {
      mimeType: format.type,
      videoBitsPerSecond: BITS_PER_S,
    });
    recorder.ondataavailable = ({ data }) => data.size > 0 && this.#chunks.push(data);
    recorder.onerror = () => {
      this.#hasBrokenOff = true;
    };
    this.#stopped = new Promise((resolve) => {
      recorder.onstop = resolve;
    });
    recorder.start(CHUNK_MS);
    // A hidden window paints nothing, and the video would hold one picture for that long.
    this.#unsubscribe = onWindowVisibilityChange((isVisible) =>
      isVisible ? recorder.resume() : recorder.pause(),
    );
    this.#recorder = recorder;
    this.#format = format;
  }

  stop(): void {
    this.#unsubscribe();
    this.#recorder.stop();
    for (const track of this.#recorder.stream.getTracks()) track.stop();
  }

  /** Answers with a note for the user, or with null when they cancel. */
  async save(name: string): Promise<string | null> {
    this.stop();
    try {
      await this.#stopped;
      if (this.#hasBrokenOff) throw new Error("the recorder stopped before the end of the film.");
      const bytes = new Uint8Array(await new Blob(this.#chunks.splice(0)).arrayBuffer());
      const reply = await tavrek.app.saveVideo(bytes, this.#format.ext, name);
      if (reply.ok) return `Saved ${reply.data ?? ""}`.trim();
      return reply.message === "canceled" ? null : reply.message || "Could not save the recording.";
    } catch (error) {
      return `Could not save the recording: ${friendlyError(error)}`;
    }
  }
}
