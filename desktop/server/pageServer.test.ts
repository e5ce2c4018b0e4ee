import { once } from "node:events";
import { type IncomingHttpHeaders, type IncomingMessage, request } from "node:http";
import { connect } from "node:net";
import { text } from "node:stream/consumers";
import { expect, test } from "vitest";
import { WebSocket } from "ws";
import { PageServer } from "./pageServer";

const server = await PageServer.start({
  preferredPort: 0,
  answerRequest: async (path) => new Response(`the page ${path}`),
  welcomePage(page) {
    page.send({ kind: "copy", text: "welcome" });
    return { hear() {}, leave() {} };
  },
});
const { origin } = server.access;
const invitation = new URL(server.access.invite("/"));
const { port } = invitation;

/** What the server answers to a browser, or to anybody who pretends to be one. */
async function ask(path: string, headers: IncomingHttpHeaders = {}) {
  const sent = request(new URL(path, origin), { headers, agent: false });
  const [response] = (await once(sent.end(), "response")) as [IncomingMessage];
  return { status: response.statusCode, headers: response.headers, text: await text(response) };
}

async function enter(): Promise<string> {
  const { headers } = await ask(invitation.pathname + invitation.search);
  return headers["set-cookie"]?.[0]?.split(";")[0] ?? "";
}

test("the address with its key lets a browser in, which then stays in by its cookie", async () => {
  const entry = await ask(invitation.pathname + invitation.search);
  expect(entry).toMatchObject({ status: 200, text: "the page /" });
  expect(entry.headers["set-cookie"]?.[0]).toMatch(/; Path=\/; HttpOnly; SameSite=Strict$/);
  expect(await ask("/other", { cookie: await enter() })).toMatchObject({
    status: 200,
    text: "the page /other",
  });
});

test.each([
  ["nothing", {}, "/"],
  ["a wrong key", {}, "/?key=AAAA"],
  ["a made-up cookie", { cookie: `tavrek-${port}=AAAA` }, "/"],
  ["the key under another host name", { host: `attacker.example:${port}` }, `/${invitation.search}`],
  ["the key from another site's page", { origin: "https://attacker.example" }, `/${invitation.search}`],
  ["the key from another port's page", { origin: "http://127.0.0.1:9" }, `/${invitation.search}`],
])("who comes with %s is refused", async (_who, headers, path) => {
  const answer = await ask(path, headers);
  expect(answer.status).toBe(403);
  expect(answer.text).not.toContain("the page");
  expect(answer.headers["set-cookie"]).toBeUndefined();
});

test("only our own pages get a message channel", async () => {
  const cookie = await enter();
  const openChannel = (headers: Record<string, string>) =>
    new Promise<string>((resolve) => {
      const channel = new WebSocket(`ws://127.0.0.1:${port}`, { headers });
      channel.on("error", (error) => resolve(error.message));
      channel.on("message", (data) => {
        resolve(String(data));
        channel.close();
      });
    });
  expect(await openChannel({ cookie, origin })).toContain("welcome");
  expect(await openChannel({ cookie, origin: "http://127.0.0.1:9" })).toContain("403");
  expect(await openChannel({ cookie })).toContain("403");
  expect(await openChannel({ origin })).toContain("403");
  expect(await openChannel({ cookie, origin, host: "attacker.example" })).toContain("403");
});

test("a request that makes no sense does the server no harm", async () => {
  const socket = connect(Number(port), "127.0.0.1");
  socket.write(`GET http://[ HTTP/1.1\r\nHost: 127.0.0.1:${port}\r\nConnection: close\r\n\r\n`);
  expect(await text(socket)).toContain("403");
  expect((await ask("/", { cookie: await enter() })).status).toBe(200);
});
