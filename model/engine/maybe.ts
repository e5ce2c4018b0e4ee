/** A figure or text that the engine often doesn't know: it sends null then, or leaves the field out. */
export type Maybe<Value> = Value | null | undefined;

/**
 * A figure or text that the engine should always send. It is another program, so readers must cope as with `Maybe`:
 * a missing figure reads "—".
 */
export type Expected<Value> = Maybe<Value & ExpectedMark>;

/** A record as our own code builds it: what is `Expected` is there, and what is unknown is null. */
export type Complete<Value> = Value extends object
  ? { [Key in keyof Value]: CompleteField<Value[Key]> }
  : Value;

type CompleteField<Field> = [Field] extends [Maybe<number | string>]
  ? "expected" extends keyof NonNullable<Field>
    ? NonNullable<Field> extends number
      ? number
      : string
    : Exclude<Field, undefined>
  : Complete<Field>;

/** Exists only for the compiler; every number and every text fits it. */
interface ExpectedMark {
  readonly expected?: never;
}
