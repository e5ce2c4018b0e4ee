/*
 * Lets the user pick the YES or NO contract, labelled with the market's own outcome names.
 */
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { Choices } from "#ui/kit/fields/Choices";
import { nameOutcomes } from "./quoteSide";

export interface SideSwitchProps {
  market: MarketDetail | null;
  side: ContractSide;
  onChange: (side: ContractSide) => void;
}

export function SideSwitch({ market, side, onChange }: SideSwitchProps) {
  // The market may still be null, so nameOutcomes has to supply both labels in that case too.
  const { yes, no } = nameOutcomes(market);
  return (
    <Choices
      choices={[
        { id: "yes", label: yes, hint: yes, tone: "win" },
        { id: "no", label: no, hint: no, tone: "loss" },
      ]}
      chosen={side}
      onChoose={onChange}
    />
  );
}
