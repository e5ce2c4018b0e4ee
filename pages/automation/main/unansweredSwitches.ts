import { Store } from "#ui/state/store";

/** Counts the starts and pauses that the engine has not answered yet, also while another page is shown. */
export const unansweredSwitches = new Store({ count: 0, isNewestStart: false });

export async function untilAnswered<Reply>(isStart: boolean, request: Promise<Reply>): Promise<Reply> {
  unansweredSwitches.set({ count: unansweredSwitches.getSnapshot().count + 1, isNewestStart: isStart });
  try {
    return await request;
  } finally {
    const { count, isNewestStart } = unansweredSwitches.getSnapshot();
    unansweredSwitches.set({ count: count - 1, isNewestStart });
  }
}
