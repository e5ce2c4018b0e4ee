import type { EngineAnswers } from "#ui/shell/store/engineAnswers";
import { equityRequest } from "./equitySeries";
import { tradingStatusRequest } from "./status/tradingReport";

/** What gives the page its height: a window that opens on it is laid out once, and nothing jumps. */
export async function prefetchDashboard(answers: EngineAnswers): Promise<void> {
  await Promise.allSettled(
    [equityRequest, tradingStatusRequest].map(({ question, ask }) =>
      answers.ask<unknown>(JSON.stringify(question), ask),
    ),
  );
}
