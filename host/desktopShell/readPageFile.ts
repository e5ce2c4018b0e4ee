/*
 * Turns the path of an address into a file below a folder and answers with its bytes and a content
 * type chosen by extension. A path that leads outside, can't be decoded or can't be read gives the
 * same empty 404.
 */
import { readFile } from "node:fs/promises";
import { extname, join, sep } from "node:path";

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
  ".mp4": "video/mp4",
  ".webm": "video/webm",
  ".wasm": "application/wasm",
};

/** Answers a page's request with the built file that it names, and nothing outside the folder. */
export async function readPageFile(folder: string, address: string): Promise<Response> {
  try {
    const file = join(folder, decodeURIComponent(new URL(address).pathname));
    // Must follow decoding and joining, which resolve "..". The separator keeps out siblings such
    // as "dist-private" beside "dist".
    if (!file.startsWith(folder + sep)) return notFound();
    const type = contentTypes[extname(file)] ?? "application/octet-stream";
    return new Response(await readFile(file), { headers: { "Content-Type": type } });
  } catch {
    return notFound();
  }
}

function notFound(): Response {
  return new Response(null, { status: 404 });
}
