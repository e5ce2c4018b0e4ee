import { filterKeys } from "#model/values/filterKeys";

/**
 * Keeps a late reply from overwriting newer data. Requests and pushes are numbered from one sequence, and a reply
 * carries the number of its request.
 */
export class Freshness<Data extends object> {
  #lastSequence = 0;
  readonly #sequenceOfField = new Map<string, number>();

  nextSequence(): number {
    this.#lastSequence += 1;
    return this.#lastSequence;
  }

  /** The fields of which nothing newer is known. */
  keepNewest(changes: Partial<Data>, sequence: number): Partial<Data> {
    const newest = filterKeys(changes, (field) => sequence >= (this.#sequenceOfField.get(field) ?? 0));
    for (const field of Object.keys(newest)) this.#sequenceOfField.set(field, sequence);
    return newest as Partial<Data>;
  }
}
