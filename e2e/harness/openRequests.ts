import type { BrowserContext } from "playwright-core";

declare global {
  interface Window {
    /** What the page has asked the host and has no answer to yet. */
    openRequests: Set<number>;
  }
}

/** Takes effect with the next page of the context. */
export async function followRequests(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    const { prototype } = WebSocket;
    const { send } = prototype;
    const followed = new WeakSet<WebSocket>();
    const open = new Set<number>();
    window.openRequests = open;

    function follow(data: unknown): void {
      if (typeof data !== "string") return;
      const { kind, id } = JSON.parse(data).message;
      if (kind === "invoke") open.add(id);
      else open.delete(id);
    }

    prototype.send = function (data) {
      if (!followed.has(this)) this.addEventListener("message", ({ data }) => follow(data));
      followed.add(this);
      follow(data);
      send.call(this, data);
    };
  });
}
