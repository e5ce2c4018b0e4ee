import { readFile } from "node:fs/promises";
import { extname, join, sep } from "node:path";
import { app, protocol, session } from "electron";
import { hostFolder } from "../hostFolder";

/** Only this application can open addresses of its own scheme. */
const PAGE_SCHEME = "tavrek";
const PAGE_ORIGIN = `${PAGE_SCHEME}://app/`;

const PAGES_FOLDER = join(hostFolder, "..", "dist");

/** Keeps the pages from the network: they reach the world only through the bridge. */
const CONTENT_SECURITY_POLICY = [
  "default-src 'self'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self'",
  "img-src 'self' data: blob:",
  "media-src 'self' data: blob:",
  "connect-src 'self'",
].join("; ");

const ALLOWED_PERMISSIONS = ["notifications", "pointerLock", "fullscreen", "clipboard-sanitized-write"];

const contentTypes: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".webp": "image/webp",
  ".ico": "image/x-icon",
  ".woff2": "font/woff2",
  ".ogg": "audio/ogg",
  ".mp4": "video/mp4",
  ".webm": "video/webm",
  ".wasm": "application/wasm",
};

export const startPageAddress = `${PAGE_ORIGIN}index.html`;

export function isPageAddress(address: string): boolean {
  return address.startsWith(PAGE_ORIGIN);
}

/** Gives the pages a full web origin; possible only before the platform is ready. */
export function registerPageScheme(): void {
  const privileges = { standard: true, secure: true, supportFetchAPI: true, stream: true };
  protocol.registerSchemesAsPrivileged([{ scheme: PAGE_SCHEME, privileges }]);
}

export function servePages(): void {
  const isDevelopment = !app.isPackaged && process.env.NODE_ENV === "development";
  protocol.handle(PAGE_SCHEME, async (request) => {
    const response = await readPageFile(PAGES_FOLDER, request);
    if (!isDevelopment) response.headers.set("Content-Security-Policy", CONTENT_SECURITY_POLICY);
    return response;
  });
}

/** Without handlers Electron grants every permission, camera and microphone too. */
export function restrictPermissions(): void {
  const isAllowed = (permission: string) => ALLOWED_PERMISSIONS.includes(permission);
  const { defaultSession } = session;
  defaultSession.setPermissionRequestHandler((_page, permission, answer) => answer(isAllowed(permission)));
  defaultSession.setPermissionCheckHandler((_page, permission) => isAllowed(permission));
}

/** Answers a page's request with the built file that it names, and nothing outside the folder. */
export async function readPageFile(folder: string, request: Request): Promise<Response> {
  try {
    const file = join(folder, decodeURIComponent(new URL(request.url).pathname));
    if (!file.startsWith(folder + sep)) return notFound();
    const response = sliceToRange(await readFile(file), request.headers.get("Range"));
    response.headers.set("Content-Type", contentTypes[extname(file)] ?? "application/octet-stream");
    response.headers.set("Accept-Ranges", "bytes");
    return response;
  } catch {
    return notFound();
  }
}

/** Video and audio can seek only through ranges. Anything but a single range gets the whole file. */
function sliceToRange(content: Buffer<ArrayBuffer>, range: string | null): Response {
  const size = content.length;
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(range ?? "") ?? [];
  if (!first && !last) return new Response(content, { headers: { "Content-Length": `${size}` } });
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1;
  if (start > end)
    return new Response(null, { status: 416, headers: { "Content-Range": `bytes */${size}` } });
  return new Response(content.subarray(start, end + 1), {
    status: 206,
    headers: { "Content-Range": `bytes ${start}-${end}/${size}`, "Content-Length": `${end - start + 1}` },
  });
}

function notFound(): Response {
  return new Response(null, { status: 404 });
}
