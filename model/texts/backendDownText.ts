const BEGINNING = "The trading backend is not running, so ";

/** Says which reading is missing while the engine is down, and how to get it back. */
export function backendDownText(what: string): string {
  return `${BEGINNING}${what} could not be read. Start it from the status bar.`;
}

/** For answers that only their text tells from one of the engine. */
export function isBackendDownText(text: string): boolean {
  return text.startsWith(BEGINNING);
}
