import { onTestFinished, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";

const LETTER_WIDTH_PX = 10;

/** Every canvas made during the test records what is drawn on it. Returns them, in the order of making. */
export function stubCanvases(): ReturnType<typeof recordCanvas>[] {
  const recordings: ReturnType<typeof recordCanvas>[] = [];
  function createElement() {
    const recording = recordCanvas();
    const canvas = { getContext: () => recording.context };
    const measureText = (text: string) => ({ width: text.length * LETTER_WIDTH_PX });
    Object.assign(recording.context, { canvas, measureText });
    recordings.push(recording);
    return canvas;
  }
  vi.stubGlobal("document", { createElement });
  onTestFinished(() => void vi.unstubAllGlobals());
  return recordings;
}
