import { useEffect, useState } from "react";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";

/** Renders once a minute: without any news, results still grow too old for "the last 12 hours". */
export function useMinutes(): number {
  const [minutes, setMinutes] = useState(0);
  useEffect(() => pollWhileVisible(() => setMinutes((before) => before + 1), 60_000), []);
  return minutes;
}
