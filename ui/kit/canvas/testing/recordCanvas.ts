type Call = [method: string, ...args: unknown[]];

/** Stands in for a canvas, which tests don't have, and remembers what is drawn on it. */
export function recordCanvas() {
  const calls: Call[] = [];
  const styles: Record<string | symbol, unknown> = {};
  const context = new Proxy(styles, {
    get: (_styles, name) =>
      name in styles
        ? styles[name]
        : (...args: unknown[]) => {
            calls.push([String(name), ...args]);
            return { addColorStop: () => {} };
          },
  }) as unknown as CanvasRenderingContext2D;
  const argsOf = (method: string) => calls.filter(([name]) => name === method).map(([, ...args]) => args);
  return { context, argsOf, texts: () => argsOf("fillText").map(([text]) => text) };
}
