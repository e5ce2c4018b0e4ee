import type { Page } from "playwright-core";

/** The share of a live view's pixels that are lit. Its lettering alone stays under a twentieth. */
export function litShare(page: Page): Promise<number> {
  return page.locator(".live-view-canvas").evaluate((canvas: HTMLCanvasElement) => {
    const pixels = canvas.getContext("2d")?.getImageData(0, 0, canvas.width, canvas.height).data ?? [];
    let lit = 0;
    for (let green = 1; green < pixels.length; green += 4) if ((pixels[green] ?? 0) > 40) lit += 1;
    return lit / (pixels.length / 4);
  });
}
