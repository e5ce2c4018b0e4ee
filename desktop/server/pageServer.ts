import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import type { PageMessage } from "../wire/messages";
import { openingPage } from "../wire/openingPage";
import type { OpenPage } from "../wire/openPages";
import { createUnpacker, packMessage } from "../wire/packMessage";
import { PageAccess } from "./pageAccess";

/** Above the largest recording that the application takes, so that the application itself can refuse it. */
const MESSAGE_MAX_BYTES = 2 ** 31;

export interface PageServerOptions {
  /** Taken when it is free, so that what pages store under their address is there at the next start. */
  preferredPort: number;
  answerRequest(path: string): Promise<Response>;
  /** A page has opened its channel. */
  welcomePage(page: OpenPage): { hear(message: PageMessage): void; leave(): void };
}

/** Serves the pages to browsers on this computer and keeps a message channel with each open page. */
export class PageServer {
  readonly access: PageAccess;
  readonly #options: PageServerOptions;
  readonly #channels = new WebSocketServer({ noServer: true, maxPayload: MESSAGE_MAX_BYTES });

  private constructor(server: Server, options: PageServerOptions) {
    this.access = new PageAccess((server.address() as AddressInfo).port);
    this.#options = options;
    server.on("request", (request, response) => {
      this.#answer(request, response).catch(() => response.destroy());
    });
    server.on("upgrade", (request, socket, head) => this.#openChannel(request, socket, head));
  }

  static async start(options: PageServerOptions): Promise<PageServer> {
    const server = await listen(options.preferredPort).catch(() => listen(0));
    return new PageServer(server, options);
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = urlOf(request, this.access.origin);
    if (url.pathname === openingPage.path) {
      response.writeHead(200, { "Content-Type": "text/html" }).end(openingPage.content);
      return;
    }
    const isInvited = this.access.isInvited(url);
    if (!this.access.isMeantForUs(request.headers) || !(isInvited || this.access.isKnown(request.headers))) {
      response.writeHead(403, { "Content-Type": "text/plain" });
      response.end("Open the address that Tavrek Wendrel gave when it started.");
      return;
    }
    const answer = await this.#options.answerRequest(url.pathname);
    if (isInvited) response.setHeader("Set-Cookie", this.access.cookieHeader);
    response.writeHead(answer.status, Object.fromEntries(answer.headers));
    response.end(Buffer.from(await answer.arrayBuffer()));
  }

  #openChannel(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    const { headers } = request;
    if (!headers.origin || !this.access.isMeantForUs(headers) || !this.access.isKnown(headers)) {
      socket.end("HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n");
      return;
    }
    this.#channels.handleUpgrade(request, socket, head, (channel) => {
      const { hear, leave } = this.#options.welcomePage(pageOn(channel));
      const unpack = createUnpacker((message) => hear(message as PageMessage));
      channel.on("message", (data: Buffer, isBinary) => unpack(isBinary ? data : data.toString()));
      channel.on("close", leave);
      channel.on("error", () => channel.terminate());
    });
  }
}

function pageOn(channel: WebSocket): OpenPage {
  return {
    send(message) {
      for (const part of packMessage(message)) channel.send(part);
    },
  };
}

/** Anybody on this computer can send a request, so an address that is none must do no harm. */
function urlOf({ url = "/" }: IncomingMessage, origin: string): URL {
  return new URL(URL.canParse(url, origin) ? url : "/", origin);
}

/** Only this computer reaches the server. */
function listen(port: number): Promise<Server> {
  return new Promise((resolve, reject) => {
    const server = createServer();
    server.once("error", reject);
    server.listen(port, "127.0.0.1", () => resolve(server));
  });
}
