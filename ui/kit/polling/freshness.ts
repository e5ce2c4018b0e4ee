import { filterKeys } from "#model/values/filterKeys";

/**
 * Keeps an older answer from lying over newer news. Questions and pushes take turns from one count: an answer
 * is as old as its question.
 */
export class Freshness<Data extends object> {
  #lastTurn = 0;
  readonly #turnOfField = new Map<string, number>();

  nextTurn(): number {
    this.#lastTurn += 1;
    return this.#lastTurn;
  }

  /** The fields of which nothing newer is known. */
  keepNewest(changes: Partial<Data>, turn: number): Partial<Data> {
    const newest = filterKeys(changes, (field) => turn >= (this.#turnOfField.get(field) ?? 0));
    for (const field of Object.keys(newest)) this.#turnOfField.set(field, turn);
    return newest as Partial<Data>;
  }
}
