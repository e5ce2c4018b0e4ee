import { Pill, type PillTone } from "#ui/kit/Pill";

export type EngineMode = "LIVE" | "WAITING" | "OFF";

const tones: Record<EngineMode, PillTone> = { LIVE: "loss", WAITING: "warn", OFF: "neutral" };

export function CryptoModePill({ mode }: { mode: EngineMode }) {
  return (
    <Pill tone={tones[mode]} caps>
      {mode}
    </Pill>
  );
}
