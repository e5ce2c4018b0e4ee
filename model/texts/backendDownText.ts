/** Says which reading is missing while the engine is down, and how to get it back. */
export function backendDownText(what: string): string {
  return `The trading backend is not running, so ${what} could not be read. Start it from the status bar.`;
}
