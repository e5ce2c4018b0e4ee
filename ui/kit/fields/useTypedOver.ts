import { useEffect, useState } from "react";

/**
 * What a field shows: the saved value, which may come late or be changed elsewhere, until the user puts another one in
 * its place. Once that is saved, the saved one is followed again.
 */
export function useTypedOver<Value extends string>(saved: Value): [Value, (typed: Value) => void] {
  const [typed, setTyped] = useState<Value | null>(null);
  useEffect(() => setTyped((newest) => (newest === saved ? null : newest)), [saved]);
  return [typed ?? saved, (newest) => setTyped(newest === saved ? null : newest)];
}
