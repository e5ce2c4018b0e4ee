import type { PageMessage } from "../wire/messages";

/** Keeps the host informed of how the browser shows this page. */
export function tellPlace(send: (message: PageMessage) => void): void {
  const tellSeen = () => send({ kind: "seen", isHidden: document.hidden });
  document.addEventListener("visibilitychange", tellSeen);
  addEventListener("resize", () => send({ kind: "resized" }));
  tellSeen();
}
