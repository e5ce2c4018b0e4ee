import { join } from "node:path";
import { app, protocol } from "electron";
import { hostFolder } from "../hostFolder";
import { readPageFile } from "./readPageFile";

/** Only this application can open addresses of its own scheme. */
const PAGE_SCHEME = "tavrek";
const PAGE_ORIGIN = `${PAGE_SCHEME}://app/`;

const pagesFolder = join(hostFolder, "..", "dist");

/** Keeps the pages from the network: they reach the world only through the bridge. */
const contentSecurityPolicy = [
  "default-src 'self'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self'",
  "img-src 'self' data:",
  "connect-src 'self'",
].join("; ");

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
  protocol.handle(PAGE_SCHEME, async ({ url }) => {
    const response = await readPageFile(pagesFolder, url);
    if (app.isPackaged) response.headers.set("Content-Security-Policy", contentSecurityPolicy);
    return response;
  });
}
