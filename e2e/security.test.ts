import { once } from "node:events";
import { createServer, type IncomingHttpHeaders } from "node:http";
import type { AddressInfo } from "node:net";
import { expect, onTestFinished } from "vitest";
import { test } from "./harness/test";

/** Another program's server on this computer; it records the headers that the browser sends it. */
async function startOtherServer(content = "") {
  const received: IncomingHttpHeaders[] = [];
  const server = createServer((request, response) => {
    received.push(request.headers);
    response.writeHead(200, { "Content-Type": "text/html", Connection: "close" }).end(content);
  }).listen(0, "127.0.0.1");
  await once(server, "listening");
  onTestFinished(() => void server.close());
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`, received };
}

test("a server on another port learns nothing from the browser that lets it in", async ({ app, tray }) => {
  const other = await startOtherServer();
  await tray.reload();
  expect(await tray.evaluate(() => window.tavrek.accounts.current())).toBe("Default");
  await tray.evaluate((address) => location.assign(address), other.address);
  await tray.waitForURL(other.address);

  const { origin, searchParams } = new URL(app.address);
  expect(await tray.context().cookies()).toEqual([]);
  expect(JSON.stringify(other.received)).not.toContain(searchParams.get("key"));
  const replayed = { ...other.received[0], origin } as unknown as Record<string, string>;
  expect((await fetch(origin, { headers: replayed })).status).toBe(403);
});

test("another site can't frame the application, even with its address", async ({ app, tray }) => {
  const other = await startOtherServer(`<iframe src="${app.address}"></iframe>`);
  await tray.goto(other.address);
  expect(await tray.frames()[1]?.evaluate(() => "tavrek" in window)).toBe(false);
});

test("pages reach no other server and run no injected script, but show what they make", async ({ page }) => {
  const other = await startOtherServer();
  const outcome = await page.evaluate(async (address) => {
    const succeeds = (attempt: Promise<unknown>) =>
      attempt.then(
        () => true,
        () => false,
      );
    const showImage = (src: string) => succeeds(Object.assign(new Image(), { src }).decode());
    const canvas = document.createElement("canvas");
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
    document.head.append(Object.assign(document.createElement("script"), { text: "window.injected = true" }));
    await showImage(address);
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
