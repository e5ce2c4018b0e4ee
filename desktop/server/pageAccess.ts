import { randomBytes, timingSafeEqual } from "node:crypto";
import type { IncomingHttpHeaders } from "node:http";

const SECRET_BYTES = 32;

/**
 * Decides who may open the pages: whoever knows the address with its key, and afterwards whoever holds the
 * cookie that the key was changed for. Everyone else on this computer, and every other site that the user's
 * browser shows, is kept out.
 */
export class PageAccess {
  readonly #key = newSecret();
  readonly #cookie = newSecret();
  readonly #host: string;

  /** Named after the port, since browsers share cookies between the ports of a computer. */
  readonly #cookieName: string;

  constructor(port: number) {
    this.#host = `127.0.0.1:${port}`;
    this.#cookieName = `tavrek-${port}`;
  }

  get origin(): string {
    return `http://${this.#host}`;
  }

  /** The address of a page for somebody who was never here. */
  invite(path: string): string {
    return `${this.origin}${path}?key=${this.#key}`;
  }

  /** The header that lets in whoever came with the key. */
  get cookieHeader(): string {
    return `${this.#cookieName}=${this.#cookie}; Path=/; HttpOnly; SameSite=Strict`;
  }

  /** Whether the request was made for this server, by nobody's page or by one of ours. */
  isMeantForUs(headers: IncomingHttpHeaders): boolean {
    return headers.host === this.#host && (headers.origin === undefined || headers.origin === this.origin);
  }

  isInvited(url: URL): boolean {
    return isSame(url.searchParams.get("key"), this.#key);
  }

  isKnown(headers: IncomingHttpHeaders): boolean {
    const cookies = (headers.cookie ?? "").split("; ");
    return cookies.some((cookie) => isSame(cookie, `${this.#cookieName}=${this.#cookie}`));
  }
}

function newSecret(): string {
  return randomBytes(SECRET_BYTES).toString("base64url");
}

function isSame(given: string | null, secret: string): boolean {
  const [givenBytes, secretBytes] = [Buffer.from(given ?? ""), Buffer.from(secret)];
  return givenBytes.length === secretBytes.length && timingSafeEqual(givenBytes, secretBytes);
}
