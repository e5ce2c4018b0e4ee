import { randomBytes, timingSafeEqual } from "node:crypto";
import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import type { ConnectedPage } from "../ipc/connectedPages";
import type { PageMessage } from "../ipc/messages";
import { createUnpacker, packMessage } from "../ipc/packMessage";
import { blankPage } from "./blankPage";

const KEY_BYTES = 32;

/** Above the largest recording that the application takes, so that the application itself can refuse it. */
const MESSAGE_MAX_BYTES = 2 ** 31;

/** No other site may frame the pages, or learn their address, which holds the key. */
const SECURITY_HEADERS = { "X-Frame-Options": "DENY", "Referrer-Policy": "same-origin" };

export interface PageServerOptions {
  /** Taken when it is free, so that what pages store under their origin is there at the next start. */
  preferredPort: number;
  /** `path` is without the key; `range` is the request's header of that name. */
  handleRequest(path: string, range?: string): Promise<Response>;
  handleConnection(page: ConnectedPage): { onMessage(message: PageMessage): void; onClose(): void };
}

/**
 * Serves the pages to browsers on this computer and keeps a message channel with each open page.
 *
 * Every request must carry the key of this run. Pages live below `/<key>/`, so their relative addresses carry it by
 * themselves. A cookie would not do: browsers send it to every other port of this computer too.
 */
export class PageServer {
  readonly #key = randomBytes(KEY_BYTES).toString("base64url");
  readonly #origin: URL;
  readonly #options: PageServerOptions;
  readonly #channels = new WebSocketServer({ noServer: true, maxPayload: MESSAGE_MAX_BYTES });

  private constructor(server: Server, options: PageServerOptions) {
    this.#origin = new URL(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
    this.#options = options;
    server.on("request", (request, response) => {
      this.#respond(request, response).catch(() => response.destroy());
    });
    server.on("upgrade", (request, socket, head) => this.#openChannel(request, socket, head));
  }

  static async start(options: PageServerOptions): Promise<PageServer> {
    const server = await listen(options.preferredPort).catch(() => listen(0));
    return new PageServer(server, options);
  }

  /** The address to hand out. With any path, it redirects to that path below the key. */
  get address(): string {
    return `${this.#origin.href}?key=${this.#key}`;
  }

  async #respond(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const answer = await this.#route(request);
    response.writeHead(answer.status, { ...Object.fromEntries(answer.headers), ...SECURITY_HEADERS });
    response.end(Buffer.from(await answer.arrayBuffer()));
  }

  async #route(request: IncomingMessage): Promise<Response> {
    const url = this.#urlOf(request);
    if (!url) return forbidden();
    if (url.pathname === blankPage.path) {
      return new Response(blankPage.content, { headers: { "Content-Type": "text/html" } });
    }
    const path = this.#pathBelowKey(url);
    if (path) return this.#options.handleRequest(path, request.headers.range);
    if (!this.#isKey(url.searchParams.get("key"))) return forbidden();
    url.searchParams.delete("key");
    url.pathname = `/${this.#key}${url.pathname}`;
    return Response.redirect(url, 302);
  }

  #openChannel(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    // The HTTP server no longer listens to this socket, and an unhandled error would end the process.
    socket.on("error", () => socket.destroy());
    const url = this.#urlOf(request);
    if (!url || !request.headers.origin || !this.#pathBelowKey(url)) {
      socket.end("HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n", () => socket.destroy());
      return;
    }
    this.#channels.handleUpgrade(request, socket, head, (channel) => {
      const { onMessage, onClose } = this.#options.handleConnection(pageOn(channel));
      const unpack = createUnpacker((message) => onMessage(message as PageMessage));
      channel.on("message", (data: Buffer, isBinary) => unpack(isBinary ? data : data.toString()));
      channel.on("close", onClose);
      channel.on("error", () => channel.terminate());
    });
  }

  /** Null for a request that is malformed, names another host, or comes from another site's page. */
  #urlOf({ url = "/", headers }: IncomingMessage): URL | null {
    const { host, origin } = this.#origin;
    const isOurs = headers.host === host && (headers.origin ?? origin) === origin;
    return isOurs && url.startsWith("/") ? new URL(origin + url) : null;
  }

  #pathBelowKey({ pathname }: URL): string | null {
    const [, key, ...segments] = pathname.split("/");
    return this.#isKey(key) && segments.length > 0 ? `/${segments.join("/")}` : null;
  }

  #isKey(text: string | null | undefined): boolean {
    const [given, key] = [Buffer.from(text ?? ""), Buffer.from(this.#key)];
    return given.length === key.length && timingSafeEqual(given, key);
  }
}

function forbidden(): Response {
  return new Response("Open the address that Tavrek Wendrel gave when it started.", { status: 403 });
}

function pageOn(channel: WebSocket): ConnectedPage {
  return {
    send(message) {
      for (const part of packMessage(message)) channel.send(part);
    },
  };
}

/** Only this computer reaches the server. */
function listen(port: number): Promise<Server> {
  return new Promise((resolve, reject) => {
    const server = createServer();
    server.once("error", reject);
    server.listen(port, "127.0.0.1", () => resolve(server));
  });
}
