import { createContext, Script } from "node:vm";

const context: { work?: () => void } = {};
createContext(context);
const script = new Script("work()");

/** Ends `work` wherever it is once the time is up, and returns false then: nothing that it was changing can be used. */
export function runWithin(limitMs: number, work: () => void): boolean {
  context.work = work;
  try {
    script.runInContext(context, { timeout: limitMs });
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "ERR_SCRIPT_EXECUTION_TIMEOUT") return false;
    throw error;
  }
}
