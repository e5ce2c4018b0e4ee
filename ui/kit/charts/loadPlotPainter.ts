type Module = typeof import("./PlotPainter");

let loading: Promise<Module> | null = null;
/** Where the module should have been. */
let missedAddress: string | undefined;
let tries = 0;

/** The painter comes with its library, so it loads when there is something to draw. */
export function loadPlotPainter(): Promise<Module> {
  loading ??= importPainter().catch((error: unknown) => {
    loading = null;
    missedAddress ??= /\S+\.js/.exec(String(error))?.[0];
    throw error;
  });
  return loading;
}

/** Chromium never asks again for a module that it once missed, unless at another address. */
function importPainter(): Promise<Module> {
  if (!missedAddress) return import("./PlotPainter");
  return import(/* @vite-ignore */ `${missedAddress}?try=${++tries}`);
}
