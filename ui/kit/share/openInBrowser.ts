import { tavrek } from "#ui/bridge";

/** Opens an address outside the application. Never rejects. */
export async function openInBrowser(url: string): Promise<void> {
  try {
    await tavrek.app.openExternal(url);
  } catch {
    openWindow(url);
  }
}

function openWindow(url: string): void {
  try {
    window.open(url, "_blank", "noopener");
  } catch {}
}
