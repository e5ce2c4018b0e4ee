/** For what follows from an immutable value and is asked for often: worked out again only once that was replaced. */
export function rememberLast<Value, Result>(work: (value: Value) => Result): (value: Value) => Result {
  let last: { value: Value; result: Result } | null = null;
  return (value) => {
    if (last?.value !== value) last = { value, result: work(value) };
    return last.result;
  };
}
