const SAMPLE_MS = 1500;
/** Ends the sample when a hidden page gets no frames. */
const GIVE_UP_MS = 2500;

/** The times between successive frames, in ms, over about a second and a half. */
export function sampleFrameTimes(): Promise<number[]> {
  return new Promise((resolve) => {
    const times: number[] = [];
    let frame = requestAnimationFrame(note);
    const timer = setTimeout(finish, GIVE_UP_MS);

    function note(nowMs: number) {
      times.push(nowMs);
      if (nowMs - (times[0] ?? nowMs) < SAMPLE_MS) frame = requestAnimationFrame(note);
      else finish();
    }

    function finish() {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      resolve(times.slice(1).map((time, index) => time - (times[index] ?? time)));
    }
  });
}
