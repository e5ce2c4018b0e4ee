/*
 * Runs one real server for all tests and checks which combinations of key, host name and origin it
 * accepts, over plain requests, WebSocket upgrades and raw sockets. The stub handlers make success
 * visible: a page echoes its path, and a channel opens with a welcome message.
 */
import { once } from "node:events";
import { type IncomingHttpHeaders, type IncomingMessage, request } from "node:http";
import { connect } from "node:net";
import { networkInterfaces } from "node:os";
import { text } from "node:stream/consumers";
import { expect, test } from "vitest";
import { WebSocket } from "ws";
import { PageServer } from "./pageServer";

/**
 * Port 0 lets the system choose a free port, so the tests read the actual one from the addresses.
 */
const server = await PageServer.start({
  preferredPort: 0,
  // Echoes the path as the handler receives it, which shows that the key was removed.
  handleRequest: async (path) => new Response(`the page ${path}`),
  handleConnection(page) {
    page.send({ kind: "copy", text: "welcome" });
    return { onMessage() {}, onClose() {} };
  },
});
const { ownWindow, browsers } = server.addresses;
const { origin, port, searchParams } = new URL(ownWindow);
const key = searchParams.get("key");

/** Unlike `fetch`, sends any header and follows no redirect. */
async function get(path: string, headers: IncomingHttpHeaders = {}, hostname = "127.0.0.1") {
  // `hostname` is where the connection goes, while a `host` header is what the server sees, so the
  // two can differ. Without an agent, each request has a connection of its own.
  const sent = request({ hostname, port, path, headers, agent: false });
  const [response] = (await once(sent.end(), "response")) as [IncomingMessage];
  return { status: response.statusCode, headers: response.headers, text: await text(response) };
}

test("the address leads to a page whose relative addresses work too", async () => {
  // `fetch` follows the redirect from `/?key=…` to `/<key>/`, so `page.url` holds the key in its
  // path. The relative asset address therefore resolves below the key.
  const page = await fetch(ownWindow);
  expect(await page.text()).toBe("the page /");
  expect(await (await fetch(new URL("./assets/a.js", page.url))).text()).toBe("the page /assets/a.js");
});

test("the user's browsers are let in under a name of their own, at either address of this computer", async () => {
  const { host, search, pathname } = new URL(browsers);
  const interfaces = Object.values(networkInterfaces()).flatMap((addresses) => addresses ?? []);
  // An address this computer lacks, such as `::1` without IPv6, is not tried.
  const hostnames = interfaces
    .map(({ address }) => address)
    .filter((address) => /^(127\.0\.0\.1|::1)$/.test(address));
  for (const hostname of hostnames) {
    const { status, headers } = await get(pathname + search, { host }, hostname);
    expect(status).toBe(302);
    // A string pattern matches any part of the location, so the key that follows the host need not
    // be spelled out.
    expect(headers.location).toMatch(`http://${host}/`);
  }
});

// Each row breaks one condition. A key is 32 random bytes, or 43 characters in base64url, so
// "AAAA" already fails on length; the later rows use the real key with a host name or origin that
// does not belong to it.
test.each([
  ["nothing", {}, "/"],
  ["a wrong key", {}, "/?key=AAAA"],
  ["a wrong key in the path", {}, "/AAAA/"],
  ["the key of the other host name", { host: new URL(browsers).host }, `/?key=${key}`],
  ["the key under another host name", { host: `attacker.example:${port}` }, `/?key=${key}`],
  ["the key from another site's page", { origin: "https://attacker.example" }, `/?key=${key}`],
  ["the key from another port's page", { origin: "http://127.0.0.1:9" }, `/${key}/`],
])("a request with %s is refused", async (_what, headers, path) => {
  const answer = await get(path, headers);
  expect(answer.status).toBe(403);
  expect(answer.text).not.toContain("the page");
  // A redirect would give the caller an address with the key in its path.
  expect(answer.headers.location).toBeUndefined();
});

test("only our own pages get a message channel", async () => {
  const openChannel = (path: string, headers: Record<string, string>) =>
    new Promise<string>((resolve) => {
      // This client sends an Origin header only when given one, so the empty headers below stand
      // for a caller that names no origin.
      const channel = new WebSocket(`ws://127.0.0.1:${port}${path}`, { headers });
      // A refused upgrade arrives as an error whose message contains the status, so both outcomes
      // resolve to text that can be compared.
      channel.on("error", (error) => resolve(error.message));
      channel.on("message", (data) => {
        resolve(String(data));
        channel.close();
      });
    });
  expect(await openChannel(`/${key}/`, { origin })).toContain("welcome");
  expect(await openChannel(`/${key}/`, { origin: "http://127.0.0.1:9" })).toContain("403");
  expect(await openChannel(`/${key}/`, {})).toContain("403");
  expect(await openChannel(`/${key}/`, { origin, host: "attacker.example" })).toContain("403");
  expect(await openChannel("/", { origin })).toContain("403");
});

// The first target does not start with "/", so it is refused before it would be parsed as a URL.
// The second is an upgrade without key or origin.
test.each([
  ["a malformed address", "GET http://[ HTTP/1.1"],
  ["a refused upgrade", "GET / HTTP/1.1\r\nConnection: Upgrade\r\nUpgrade: websocket"],
])("a client that resets the connection after %s does the server no harm", async (_what, head) => {
  // Covers a reset after the refusal has arrived and one sent without waiting for it.
  for (const readsAnswer of [true, false]) {
    const socket = connect(Number(port), "127.0.0.1");
    await new Promise((sent) => socket.write(`${head}\r\nHost: 127.0.0.1:${port}\r\n\r\n`, sent));
    if (readsAnswer) expect(String(await once(socket, "data"))).toContain("403");
    // Sends a reset instead of an orderly end, which the server's side can see as a socket error.
    socket.resetAndDestroy();
    // A normal request must still succeed, which shows that the process survived.
    expect((await get(`/${key}/`)).status).toBe(200);
  }
});
