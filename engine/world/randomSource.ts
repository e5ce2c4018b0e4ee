/** A repeatable random number generator: the same seed gives the same draws. */
export class RandomSource {
  #draws = 0;

  constructor(readonly seed: number) {}

  /** 0 up to, but never, 1. */
  fraction(): number {
    this.#draws += 1;
    return hashFraction(this.seed, this.#draws);
  }

  between(low: number, high: number): number {
    return low + (high - low) * this.fraction();
  }

  /** Both ends included. */
  whole(low: number, high: number): number {
    return Math.floor(this.between(low, high + 1));
  }

  chance(probability: number): boolean {
    return this.fraction() < probability;
  }

  pick<Item>(items: readonly Item[]): Item {
    const item = items[Math.floor(this.fraction() * items.length)];
    if (item === undefined) throw new Error("Nothing to pick from");
    return item;
  }

  /** An item that comes up as often as its share of 1 says; undefined for what the shares leave over. */
  share<Item>(shares: readonly (readonly [share: number, item: Item])[]): Item | undefined {
    let point = this.fraction();
    return shares.find(([share]) => {
      point -= share;
      return point < 0;
    })?.[1];
  }

  /** A source of its own, so that one engine's draws don't shift another's. */
  fork(name: string): RandomSource {
    return new RandomSource(hashText(this.seed, name));
  }
}

/** A whole number of 32 bits that looks random but always follows from its inputs. */
export function hash(seed: number, a: number, b = 0): number {
  let h = scramble(seed ^ 0x9e3779b9);
  h = scramble(h ^ a);
  // Times are longer than 32 bits.
  if (a > 0xffffffff) h = scramble(h ^ (a / 0x100000000));
  return scramble(h ^ b) >>> 0;
}

export function hashFraction(seed: number, a: number, b = 0): number {
  return hash(seed, a, b) / 0x100000000;
}

export function hashText(seed: number, text: string): number {
  let h = seed;
  for (let index = 0; index < text.length; index += 1) h = hash(h, text.charCodeAt(index));
  return h;
}

function scramble(value: number): number {
  let h = Math.imul(value ^ (value >>> 16), 0x85ebca6b);
  h = Math.imul(h ^ (h >>> 13), 0xc2b2ae35);
  return h ^ (h >>> 16);
}
