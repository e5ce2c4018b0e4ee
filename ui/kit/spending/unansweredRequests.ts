import { pageStorage } from "#ui/state/pageStorage";

const STORAGE_KEY = "tavrek.unansweredRequests";

const onTheirWay = new Set<{ notice: string }>();

/** Leaves a notice to the next window, should this one close or crash before the returned function is called. */
export function rememberRequest(notice: string): () => void {
  const request = { notice };
  onTheirWay.add(request);
  store();
  return () => {
    onTheirWay.delete(request);
    store();
  };
}

/** The notices that the window before this one left, once. */
export function takeUnansweredRequests(): string[] {
  const stored = pageStorage.read(STORAGE_KEY);
  pageStorage.write(STORAGE_KEY, null);
  return stored?.split("\n") ?? [];
}

function store(): void {
  const notices = [...onTheirWay].map(({ notice }) => notice);
  pageStorage.write(STORAGE_KEY, notices.join("\n") || null);
}
