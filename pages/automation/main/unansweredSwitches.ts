import { Store } from "#ui/state/store";

/** Counts the starts and pauses that the engine has not answered yet, also while another page is shown. */
export const unansweredSwitches = new Store(0);

export async function untilAnswered<Reply>(request: Promise<Reply>): Promise<Reply> {
  unansweredSwitches.set(unansweredSwitches.getSnapshot() + 1);
  try {
    return await request;
  } finally {
    unansweredSwitches.set(unansweredSwitches.getSnapshot() - 1);
  }
}
