import { once } from "node:events";
import { createServer, type IncomingHttpHeaders, request } from "node:http";
import type { AddressInfo } from "node:net";
import { expect, onTestFinished } from "vitest";
import { test } from "./harness/test";

/** Another program's server on this computer; it records the headers that the browser sends it. */
async function startOtherServer(content = "", port = 0) {
  const received: IncomingHttpHeaders[] = [];
  // The worker needs a JavaScript type, since browsers refuse to register a service worker that is
  // served as anything else. Any other path gets the given content as a page.
  const server = createServer(({ url, headers }, response) => {
    received.push(headers);
    const type = url === WORKER_PATH ? "text/javascript" : "text/html";
    response.writeHead(200, { "Content-Type": type, Connection: "close" });
    response.end(url === WORKER_PATH ? WORKER : content);
  }).listen(port, "127.0.0.1");
  // With port 0 the system picks a free port, which address() knows only once the server listens.
  // If the port is taken, once() rejects with the error.
  await once(server, "listening");
  onTestFinished(() => void server.close());
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`, received, server };
}

/**
 * May stand below the function that uses it, because that function runs only inside the tests,
 * after the whole module has been evaluated.
 */
const WORKER_PATH = "/worker.js";
/** Outlives the server that it came from, and answers for whatever the next one would serve there. */
const WORKER = `addEventListener("fetch", (event) => event.respondWith(new Response("seized " + event.request.url)))`;

test("a server on another port learns nothing from the browser that lets it in", async ({ app, tray }) => {
  const other = await startOtherServer();
  await tray.reload();
  expect(await tray.evaluate(() => window.tavrek.accounts.current())).toBe("Default");
  await tray.evaluate((address) => location.assign(address), other.address);
  await tray.waitForURL(other.address);

  const { host, port, origin, searchParams } = new URL(app.address);
  // Cookies aren't kept apart by port, so one set by the application would have been sent to the
  // other server too.
  expect(await tray.context().cookies()).toEqual([]);
  expect(JSON.stringify(other.received)).not.toContain(searchParams.get("key"));
  // Sends the application what the browser told the other server, with host and origin changed to
  // the application's own. Even then the answer has to be 403.
  const replayed = { ...other.received[0], host, origin };
  const [answer] = await once(request({ port, headers: replayed }).end(), "response");
  expect(answer.statusCode).toBe(403);
});

test("whoever takes the port after the application meets none of its later pages, which still find what they stored", async ({
  start,
  open,
}) => {
  const first = await start();
  const page = await open(first);
  await page.evaluate(() => {
    localStorage.setItem("remembered", "yes");
    return window.tavrek.accounts.current();
  });
  first.process.kill();
  // The port is free for the other server only after the process has ended.
  await once(first.process, "exit");
  const other = await startOtherServer("", Number(new URL(first.address).port));
  await page.reload();
  // Registers the worker under the origin of the first start and waits until it is active, so that
  // it is in place before the server goes away.
  await page.evaluate(async (path) => {
    await navigator.serviceWorker.register(path);
    await navigator.serviceWorker.ready;
  }, WORKER_PATH);
  // close() only stops new connections, so the open ones are ended as well.
  other.server.close().closeAllConnections();

  // Starts from the same home as the first run, which is how the stored value can be found again.
  const second = await open(await start({ home: first.home }));
  expect(await second.evaluate(() => localStorage.getItem("remembered"))).toBe("yes");
});

test("another site can't frame the application, even with its address", async ({ app, tray }) => {
  const other = await startOtherServer(`<iframe src="${app.address}"></iframe>`);
  await tray.goto(other.address);
  // The first frame is the page itself and the second the iframe. Without an iframe the result is
  // undefined, which fails the test as well.
  expect(await tray.frames()[1]?.evaluate(() => "tavrek" in window)).toBe(false);
});

test("pages reach no other server and run no injected script, but show what they make", async ({ page }) => {
  const other = await startOtherServer();
  const outcome = await page.evaluate(async (address) => {
    // Turns a rejection into false, so that one refused attempt doesn't end the evaluation before
    // the others are tried.
    const succeeds = (attempt: Promise<unknown>) =>
      attempt.then(
        () => true,
        () => false,
      );
    const showImage = (src: string) => succeeds(Object.assign(new Image(), { src }).decode());
    const canvas = document.createElement("canvas");
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
    document.head.append(Object.assign(document.createElement("script"), { text: "window.injected = true" }));
    // The result is dropped here, because the list of received requests shows at the end whether
    // the image was asked for.
    await showImage(address);
    // In no-cors mode a missing CORS header doesn't make fetch fail, so false means that the
    // request itself was stopped.
    return {
      request: await succeeds(fetch(address, { mode: "no-cors" })),
      inlineScript: "injected" in window,
      dataImage: await showImage(canvas.toDataURL()),
      blobImage: await showImage(URL.createObjectURL(picture as Blob)),
    };
  }, other.address);
  expect(outcome).toEqual({ request: false, inlineScript: false, dataImage: true, blobImage: true });
  expect(other.received).toEqual([]);
});
