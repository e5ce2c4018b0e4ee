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
/** Nobody can guess the name, and so serve a page under it beforehand. */
const NAME_BYTES = 10;

/** Above the largest recording that the application takes, so that the application itself can refuse it. */
const MESSAGE_MAX_BYTES = 2 ** 31;

/** No other site may frame the pages, or learn their address, which holds the key. */
const SECURITY_HEADERS = { "X-Frame-Options": "DENY", "Referrer-Policy": "same-origin" };

/** Each opens the pages for whoever knows it. With any path, it redirects to that path below the key. */
export interface PageAddresses {
  /** The same origin at each start, so that the window's browser finds what its pages have stored. */
  ownWindow: string;
  /**
   * For the user's own browsers, with a host name that holds for this run. Once the application has ended, another user
   * of the computer can take its port, and what he serves to an open tab could wait in that browser for the next start.
   */
  browsers: string;
}

export interface PageServerOptions {
  /** Taken when it is free. */
  preferredPort: number;
  /** `path` is without the key; `range` is the request's header of that name. */
  handleRequest(path: string, range?: string): Promise<Response>;
  handleConnection(page: ConnectedPage): { onMessage(message: PageMessage): void; onClose(): void };
}

/**
 * Serves the pages to browsers on this computer and keeps a message channel with each open page.
 *
 * Every request must carry the key that this run has for the host name. Pages live below `/<key>/`, so their relative
 * addresses carry it by themselves. A cookie would not do: browsers send it to every other port of this computer too.
 */
export class PageServer {
  readonly addresses: PageAddresses;
  readonly #keys = new Map<string, string>();
  readonly #options: PageServerOptions;
  readonly #channels = new WebSocketServer({ noServer: true, maxPayload: MESSAGE_MAX_BYTES });

  private constructor(servers: Server[], port: number, options: PageServerOptions) {
    this.#options = options;
    this.addresses = {
      ownWindow: this.#admit(`127.0.0.1:${port}`),
      browsers: this.#admit(`tavrek-${randomBytes(NAME_BYTES).toString("hex")}.localhost:${port}`),
    };
    for (const server of servers) {
      server.on("request", (request, response) => {
        this.#respond(request, response).catch(() => response.destroy());
      });
      server.on("upgrade", (request, socket, head) => this.#openChannel(request, socket, head));
    }
  }

  static async start(options: PageServerOptions): Promise<PageServer> {
    const { servers, port } = await listen(options.preferredPort).catch(() => listen(0));
    return new PageServer(servers, port, options);
  }

  #admit(host: string): string {
    const key = randomBytes(KEY_BYTES).toString("base64url");
    this.#keys.set(host, key);
    return `http://${host}/?key=${key}`;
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
    const key = url.searchParams.get("key");
    if (!this.#isKey(key, url)) return forbidden();
    url.searchParams.delete("key");
    url.pathname = `/${key}${url.pathname}`;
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
    const { host = "" } = headers;
    const origin = `http://${host}`;
    const isOurs = this.#keys.has(host) && (headers.origin ?? origin) === origin;
    return isOurs && url.startsWith("/") ? new URL(origin + url) : null;
  }

  #pathBelowKey(url: URL): string | null {
    const [, key, ...segments] = url.pathname.split("/");
    return this.#isKey(key, url) && segments.length > 0 ? `/${segments.join("/")}` : null;
  }

  #isKey(text: string | null | undefined, { host }: URL): boolean {
    const [given, key] = [Buffer.from(text ?? ""), Buffer.from(this.#keys.get(host) ?? "")];
    return key.length > 0 && given.length === key.length && timingSafeEqual(given, key);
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

/** What the system answers where it has no IPv6: then nobody else can listen there either. */
const NO_SUCH_ADDRESS = ["EADDRNOTAVAIL", "EAFNOSUPPORT"];

/**
 * Only this computer reaches the servers. Browsers look for names below localhost at both of its addresses: at one that
 * was left free, another user could listen.
 */
async function listen(preferredPort: number): Promise<{ servers: Server[]; port: number }> {
  const server = await listenAt("127.0.0.1", preferredPort);
  const { port } = server.address() as AddressInfo;
  try {
    return { servers: [server, await listenAt("::1", port)], port };
  } catch (error) {
    if (NO_SUCH_ADDRESS.includes((error as NodeJS.ErrnoException).code ?? ""))
      return { servers: [server], port };
    server.close();
    throw error;
  }
}

function listenAt(address: string, port: number): Promise<Server> {
  return new Promise((resolve, reject) => {
    const server = createServer();
    server.once("error", reject);
    server.listen(port, address, () => resolve(server));
  });
}
