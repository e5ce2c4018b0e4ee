import { useEffect, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { runningEngine } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useIsPaper } from "#ui/shell/store/useConfig";

interface ModePreview {
  /** The mode that the engine priced it in. */
  paper?: Maybe<boolean>;
}

interface PreviewReading<Preview> {
  /** Null until there is an answer to the request as it is now. */
  current: Preview | null;
  /** The newest answer: it stays while that to a changed request is awaited. */
  last: Preview | null;
  /** Why there is no newer one. It is asked for again. */
  error: string | null;
}

/** For what can still be confirmed meanwhile. */
export const OLDER_ESTIMATE = "An older estimate: the engine gives no newer one right now.";

const REFRESH_MS = 4000;

interface PreviewOptions {
  /** How long a changed request has to stand before it is asked for. */
  quietMs?: number;
  /** What is being sent, or has to be confirmed, stands still. */
  isFrozen?: boolean;
}

/** What an order would cost or bring now, by the engine's word. Another mode or engine is asked anew. */
export function usePreview<Request, Preview extends ModePreview>(
  request: Request | null,
  ask: (request: Request) => Promise<Preview>,
  { quietMs = 0, isFrozen = false }: PreviewOptions = {},
): PreviewReading<Preview> {
  const isPaper = useIsPaper();
  const engine = useApp(runningEngine);
  const question = JSON.stringify([request, isPaper, engine]);
  const askInMode = async () => {
    const preview = await ask(request as Request);
    // An engine may be slow to take a new mode. Without one, the host answers.
    if (engine !== null && preview.paper === !isPaper) throw new Error(describeOtherMode(isPaper));
    return { question, preview };
  };
  const isAsked = useSettled(question, quietMs) === question && request !== null && !isFrozen;
  const { data, error } = usePolledData(askInMode, REFRESH_MS, [question], isAsked);
  const current = data?.question === question ? data.preview : null;
  const [last, setLast] = useState(current);
  const newest = request && (current ?? last);
  if (newest !== last) setLast(newest);
  return { current, last: newest, error };
}

function describeOtherMode(isPaper: boolean): string {
  const [shown, priced] = isPaper ? ["Paper", "Live"] : ["Live", "Paper"];
  return `The app is in ${shown}, but the engine priced this in ${priced}. Nothing is sent until they agree.`;
}

/** The text as it was when it last stood still. */
function useSettled(text: string, quietMs: number): string {
  const [settled, setSettled] = useState(text);
  useEffect(() => {
    const timer = setTimeout(setSettled, quietMs, text);
    return () => clearTimeout(timer);
  }, [text, quietMs]);
  return quietMs === 0 ? text : settled;
}
