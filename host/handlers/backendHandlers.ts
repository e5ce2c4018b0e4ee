/*
 * Starts, stops and restarts the engine and passes single actions to it. The three process calls
 * wait for the engine and let its errors through, while `runOnce` turns every failure into a
 * failed result.
 */
import { failResult, okResult } from "#model/results/resultEnvelope";
import { errorText } from "#model/values/errorText";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

/** The engine's process; its new status reaches the pages by itself. */
export const backendHandlers = {
  backend: {
    info: ({ engine }) => engine.info(),
    async start({ engine }) {
      // The answer waits for this, so a start that fails rejects the request and never reports
      // success.
      await engine.start();
      return okResult();
    },
    async stop({ engine }) {
      await engine.stop();
      return okResult();
    },
    async restart({ engine }) {
      await engine.restart();
      return okResult();
    },
    runOnce: engineCall({
      method: "runOnce",
      params: (action) => ({ action }),
      whenDown: () => failResult("Backend not running"),
      // `||` also replaces an empty summary, so the page has some text to show.
      answer: (reply) => okResult(reply, reply?.summary || "Done"),
      // A timeout is answered here just like a refusal by the engine.
      onError: (error) => failResult(errorText(error)),
    }),
  },
} satisfies { backend: GroupHandlers<"backend"> };
