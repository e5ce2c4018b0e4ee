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

interface PreviewReading<Request, Preview> {
  /** For the request as it is now; null until there is an answer. */
  current: Preview | null;
  /** The newest answer, with what was asked: it stays while the next one is awaited. */
  last: { request: Request; preview: Preview } | null;
  /** Why there is no newer one. It is asked for again. */
  error: string | null;
}

const REFRESH_MS = 4000;

/**
 * What an order would cost or bring now, by the engine's word. Every change of the request is a new question, once it has
 * stood for `quietMs`; so is another mode, and another engine.
 */
export function usePreview<Request, Preview extends ModePreview>(
  request: Request | null,
  ask: (request: Request) => Promise<Preview>,
  quietMs = 0,
): PreviewReading<Request, Preview> {
  const isPaper = useIsPaper();
  const engine = useApp(runningEngine);
  const question = JSON.stringify([request, isPaper, engine]);
  const { data, error } = usePolledData(
    async () => ({ question, request: request as Request, preview: await ask(request as Request) }),
    REFRESH_MS,
    [useSettled(question, quietMs)],
    request !== null,
  );
  // An engine may be slow to take a new mode. Without one, the host answers.
  const isAnswered = data?.question === question && (engine === null || data.preview.paper !== !isPaper);
  const answer = isAnswered ? data : null;
  const [last, setLast] = useState(answer);
  const newest = request && (answer ?? last);
  if (newest !== last) setLast(newest);
  return { current: answer?.preview ?? null, last: newest, error };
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
