import { pageStorage } from "#ui/state/pageStorage";

const STORAGE_KEY = "tavrek.unansweredRequests";

const onTheirWay = new Set<{ summary: string }>();

/** Keeps a request where a window that closes or crashes can't forget it, until the returned function is called. */
export function rememberRequest(summary: string): () => void {
  const request = { summary };
  onTheirWay.add(request);
  store();
  return () => {
    onTheirWay.delete(request);
    store();
  };
}

/** The summaries that the window before this one left, once. */
export function takeUnansweredRequests(): string[] {
  const stored = pageStorage.read(STORAGE_KEY);
  pageStorage.write(STORAGE_KEY, null);
  return stored?.split("\n") ?? [];
}

function store(): void {
  const summaries = [...onTheirWay].map(({ summary }) => summary);
  pageStorage.write(STORAGE_KEY, summaries.join("\n") || null);
}
