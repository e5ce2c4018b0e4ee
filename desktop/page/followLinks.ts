import type { PageMessage } from "../wire/messages";

/** Hands links that lead out of the pages to the host, which decides where they open. */
export function followLinks(send: (message: PageMessage) => void): void {
  window.open = (url = "") => {
    send({ kind: "leave", url: new URL(url, location.href).href });
    return null;
  };
  document.addEventListener("click", (event) => {
    const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement);
    if (event.defaultPrevented || !link?.protocol.startsWith("http") || link.origin === location.origin)
      return;
    event.preventDefault();
    send({ kind: "leave", url: link.href });
  });
}
