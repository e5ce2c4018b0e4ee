/** An observable number that animates outside of React's rendering. */
export interface AnimatedValue {
  get(): number;
  set(value: number): void;
  /** Returns the function that ends the subscription. */
  on(event: "change", follow: (value: number) => void): () => void;
}

export function animatedValue(initial: number): AnimatedValue {
  let current = initial;
  let followers: ((value: number) => void)[] = [];
  return {
    get: () => current,
    set(value) {
      if (value === current) return;
      current = value;
      for (const follow of followers) follow(value);
    },
    on(_event, follow) {
      followers = [...followers, follow];
      return () => {
        const index = followers.indexOf(follow);
        if (index >= 0) followers = followers.toSpliced(index, 1);
      };
    },
  };
}

/** Never unsubscribes from its sources: create it once, together with them. */
export function derivedValue(sources: readonly AnimatedValue[], compute: () => number): AnimatedValue {
  const derived = animatedValue(compute());
  for (const source of sources) source.on("change", () => derived.set(compute()));
  return derived;
}

export function isAnimatedValue(value: unknown): value is AnimatedValue {
  return typeof value === "object" && value !== null && "get" in value && "on" in value;
}

export function readValue<Plain>(value: AnimatedValue | Plain): number | Plain {
  return isAnimatedValue(value) ? value.get() : value;
}
