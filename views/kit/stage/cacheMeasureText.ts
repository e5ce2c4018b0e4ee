const MAX_ENTRIES = 4000;

const wrapped = new WeakSet<CanvasRenderingContext2D>();

/** Painters measure the same labels in every frame. Returns the same context, which now remembers its answers. */
export function cacheMeasureText(context: CanvasRenderingContext2D): CanvasRenderingContext2D {
  if (wrapped.has(context)) return context;
  wrapped.add(context);
  const measure = context.measureText.bind(context);
  // By font, then by text: one key made of both would be a new string in each call.
  const fonts = new Map<string, Map<string, TextMetrics>>();
  let entries = 0;
  context.measureText = (text) => {
    const { font } = context;
    const known = fonts.get(font)?.get(text);
    if (known) return known;
    if (entries++ > MAX_ENTRIES) {
      fonts.clear();
      entries = 0;
    }
    const metrics = measure(text);
    fonts.set(font, (fonts.get(font) ?? new Map()).set(text, metrics));
    return metrics;
  };
  return context;
}
