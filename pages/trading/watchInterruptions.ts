import { isAccountLive } from "#model/config/accountMode";
import type { AppSource } from "#ui/shell/store/appContexts";

/** Each request ends sooner. */
const LONGEST_WAIT_MS = 60_000;

/** Tells what came between a press and the last step of what it asked for, so that it isn't sent any more. */
export function watchInterruptions(app: AppSource) {
  const pressedAtMs = Date.now();
  let hasLeftLive = false;
  const stop = app.subscribe(() => {
    const { config } = app.getSnapshot();
    hasLeftLive ||= config !== null && !isAccountLive(config);
  });
  const find = () => {
    if (hasLeftLive) return "the app switched to Paper meanwhile";
    return Date.now() - pressedAtMs > LONGEST_WAIT_MS ? "the computer slept meanwhile" : null;
  };
  return { find, stop };
}
