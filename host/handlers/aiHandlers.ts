/*
 * Answers requests about AI providers, keys, analyses and forecasts, and starts Autopilot runs.
 * Provider names and keys are checked here before the engine gets them, and a down engine gets a
 * reply or an error that says so. The one piece of shared state is the count of unanswered runs:
 * runNow raises it, the end of the request lowers it, and the Autopilot status reads it to report
 * a run that the engine may not show yet.
 */
import { type AiProviderId, normalizeAiProvider } from "#model/ai/aiProviderId";
import type { ActionReply } from "#model/engine/agents";
import { emptyAnalysis } from "#model/engine/emptyReplies";
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";
import { startAwakeTimer } from "../supervisor/startAwakeTimer";
import { engineCall } from "./engineCall";
import { engineErrorText, throwIfUnknown } from "./engineErrorText";
import type { GroupHandlers, HandlerCall } from "./handlerTable";
import { inTurn } from "./inTurn";
import { logFromApp } from "./logFromApp";
import { isOtherMode, OTHER_MODE_TEXT } from "./otherMode";
import { readLimit } from "./readLimit";

const UNKNOWN_PROVIDER = "Unknown AI provider.";
const SLOW_RUN_TEXT = "The engine hasn't answered yet. The run may still start.";
const CHECK_TIMEOUT_MS = 45_000;
const STATUS_TIMEOUT_MS = 20_000;

/** Requests for a run that the engine hasn't answered: each may still start one, also when nobody waits any more. */
let unansweredRuns = 0;

/**
 * Model lists and provider checks accept any known provider; this narrower list applies to saving
 * a key.
 */
const keyedProviders: readonly AiProviderId[] = ["anthropic", "openai", "openrouter", "gemini"];

/** Printable ASCII without blanks. */
const API_KEY = /^[!-~]{0,400}$/;

export const aiHandlers = {
  ai: {
    status: engineCall({
      method: "aiStatus",
      whenDown: () => ({
        enabled: false,
        provider: "anthropic",
        model: "",
        webSearch: false,
        offline: false,
        models: {},
        keys: {},
      }),
    }),
    analyze: engineCall({
      method: "aiAnalyze",
      // The empty analysis is spread first so that the fields after it win, above all the reason.
      whenDown: (now) => ({
        ...emptyAnalysis(),
        provider: "anthropic",
        model: "",
        askedAt: now,
        reason: backendDownText("the analysis"),
      }),
    }),

    setKey: inTurn("AI keys", async ({ engine, logs }, sent) => {
      // `inTurn` wraps the whole handler, so the checks and the engine's verification belong to
      // one turn and a later key can't overtake an earlier one.
      if (!engine.isRunning()) {
        return failResult("The trading backend is not running, so the key could not be verified.");
      }
      const provider = keyedAiProvider(sent.provider);
      if (!provider) return failResult("That AI provider does not take a key.");
      const key = sanitizeApiKey(sent.key);
      // The comparison with null matters: an empty key is valid and removes the stored one, so a
      // test for falsiness would block clearing.
      if (key === null) return failResult("That does not look like an API key — nothing was saved.");
      const reply = await engine.request("aiSetKey", { provider, key });
      // Logged after the engine agreed, with the provider's name and never the key.
      if (reply.ok) logFromApp(logs, "INFO", `${provider} API key ${key ? "saved" : "cleared"}`);
      return reply;
    }),

    listModels({ engine }, sent) {
      const provider = normalizeAiProvider(sent.provider);
      if (!provider) return { ok: false, models: [], message: UNKNOWN_PROVIDER };
      if (!engine.isRunning()) return { ok: false, models: [], message: backendDownText("the model list") };
      return engine.request("aiListModels", { provider });
    },

    async checkProvider({ engine }, sent) {
      const provider = normalizeAiProvider(sent.provider);
      // The reply must name a provider, and the one asked for is unknown, so "anthropic" just
      // fills the field.
      if (!provider) return { ok: false, provider: "anthropic", message: UNKNOWN_PROVIDER };
      if (!engine.isRunning()) {
        return { ok: false, provider, message: backendDownText("the provider check") };
      }
      // A failed or late check becomes a normal reply that names the provider, so the page can
      // show it beside the right entry.
      return engine.request("aiCheckProvider", { provider }, CHECK_TIMEOUT_MS).catch((error) => ({
        ok: false,
        provider,
        message: engineErrorText(error, "This version of the engine cannot test a provider yet."),
      }));
    },

    scoreboard: engineCall({
      method: "aiScoreboard",
      params: ({ recent }) => ({ recent: readLimit(recent, 40, 200) }),
      timeoutMs: STATUS_TIMEOUT_MS,
      whenDown() {
        // Thrown and not answered with empty numbers, which would look like a real scoreboard
        // without forecasts.
        throw new Error(backendDownText("the forecast scoreboard"));
      },
    }),
  },

  autopilot: {
    status: engineCall({
      method: "autopilotStatus",
      timeoutMs: STATUS_TIMEOUT_MS,
      whenDown: () => null,
      // Whoever goes Live must know that a run may start by itself.
      answer: (status) => (unansweredRuns > 0 ? { ...status, running: true } : status),
      // An error is reported like an engine that is down: the status is unknown.
      onError: () => null,
    }),

    async runNow(host, isPaper) {
      if (!host.engine.isRunning()) return failResult(backendDownText("Autopilot"));
      // Raised before anything is awaited, so a status request made right after the press already
      // sees the run.
      unansweredRuns += 1;
      return new Promise((resolve, reject) => {
        // The timer ends the waiting, not the run. If the engine answers after 50 seconds, the
        // user reads the slow text at 20, the count stays up until 50, and the late answer is
        // ignored because a promise settles once.
        const stopWaiting = startAwakeTimer(STATUS_TIMEOUT_MS, () => resolve(failResult(SLOW_RUN_TEXT)));
        startRun(host, isPaper)
          .then(resolve, reject)
          .finally(() => {
            // Runs on success and failure alike; a missed decrement would make Autopilot look
            // running until the application restarts.
            unansweredRuns -= 1;
            stopWaiting();
          });
      });
    },
  },
} satisfies { ai: GroupHandlers<"ai">; autopilot: GroupHandlers<"autopilot"> };

/**
 * The order counts: the engine must have the current settings before it starts a run, so the push
 * is awaited ahead of the request.
 */
async function startRun(host: HandlerCall, isPaper: boolean | undefined): Promise<ActionReply> {
  // The user may just have asked to approve each order.
  await host.pushConfigToBackend();
  // Checked after the wait, since the mode may have changed during it.
  if (isOtherMode(host, isPaper)) return failResult(OTHER_MODE_TEXT);
  // Without a time limit the request stays open until the engine answers, which keeps the count of
  // unanswered runs true.
  return host.engine.request("autopilotRunNow", {}, Number.POSITIVE_INFINITY).catch((error) => {
    throwIfUnknown(error);
    return failResult(engineErrorText(error, "This version of the engine has no Autopilot yet."));
  });
}

/** The provider that a value names, if it takes a key. */
function keyedAiProvider(value: unknown): AiProviderId | null {
  // An unknown name and a known provider without a key both give null, so the caller has one
  // refusal for the two.
  const provider = normalizeAiProvider(value);
  return provider && keyedProviders.includes(provider) ? provider : null;
}

/** The key without blanks around it, empty to remove the stored one; null for what can't be a key. */
function sanitizeApiKey(value: unknown): string | null {
  // " abc " becomes "abc", and a missing value becomes "", which asks for removal. "a b" is
  // refused for its inner blank, and so are 401 characters.
  const key = String(value ?? "").trim();
  return API_KEY.test(key) ? key : null;
}
