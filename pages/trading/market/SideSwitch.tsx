import type { ContractSide, MarketDetail } from "../../../model/engine/terminalMarkets";
import { joinClasses } from "../../../ui/glass/joinClasses";
import { nameOutcomes } from "./quoteSide";

export interface SideSwitchProps {
  market: MarketDetail | null;
  side: ContractSide;
  onChange: (side: ContractSide) => void;
}

const sideTones = [
  ["yes", "is-win"],
  ["no", "is-loss"],
] as const;

export function SideSwitch({ market, side, onChange }: SideSwitchProps) {
  const outcomes = nameOutcomes(market);
  return (
    <div className="tavrek-choices">
      {sideTones.map(([id, tone]) => (
        <button
          key={id}
          type="button"
          className={joinClasses("tavrek-choice", id === side && "is-on", id === side && tone)}
          aria-pressed={id === side}
          title={outcomes[id]}
          onClick={() => onChange(id)}
        >
          {outcomes[id]}
        </button>
      ))}
    </div>
  );
}
