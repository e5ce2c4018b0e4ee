// The few globals beyond the language that the model uses; Node and browsers both have them.
declare const console: { error(...values: unknown[]): void };
declare const crypto: { getRandomValues<Bytes extends Uint8Array>(bytes: Bytes): Bytes };
