const MAX_ENTRIES = 4000;

const wrapped = new WeakSet<CanvasRenderingContext2D>();

/** Painters measure the same labels in every frame. Returns the same context, which now remembers its answers. */
export function cacheMeasureText(context: CanvasRenderingContext2D): CanvasRenderingContext2D {
  if (wrapped.has(context)) return context;
  wrapped.add(context);
  const measure = context.measureText.bind(context);
  const cache = new Map<string, TextMetrics>();
  context.measureText = (text) => {
    const key = `${context.font}\0${text}`;
    let metrics = cache.get(key);
    if (!metrics) {
      if (cache.size > MAX_ENTRIES) cache.clear();
      metrics = measure(text);
      cache.set(key, metrics);
    }
    return metrics;
  };
  return context;
}
