const MAX_KINDS = 50;
/** What a name looks like. Anything else could be a secret that got into its place. */
const NAME = /^[\w:.-]{1,40}$/;

const toldKinds = new Set<string>();

/**
 * Tells whoever writes the trading engine, on standard error, what the host can't use of what it sends. Each kind of
 * fault is told once, and an engine that goes on to make up new ones is heard no more.
 */
export function reportFault(fault: string, kind = fault): void {
  if (toldKinds.has(kind) || toldKinds.size > MAX_KINDS) return;
  toldKinds.add(kind);
  const told = toldKinds.size > MAX_KINDS ? "more than is listed here" : fault;
  console.error(`the host can't use what the trading engine sent: ${told}`);
}

/** A name that the engine made up, as it may be printed. */
export function printableName(name: string): string {
  return NAME.test(name) ? `"${name}"` : "of another form";
}
