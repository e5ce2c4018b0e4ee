import { useEffect, useState } from "react";

/** Renders once a minute: without any news, results still grow too old for "the last 12 hours". */
export function useMinutes(): number {
  const [minutes, setMinutes] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setMinutes((before) => before + 1), 60_000);
    return () => clearInterval(timer);
  }, []);
  return minutes;
}
