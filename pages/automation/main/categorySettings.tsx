/*
 * Builds the market category choices for the main engine: one filter over all signals, and one
 * picker each for whale and momentum signals. The options come from agentCategories, so the
 * pickers share their ids and labels.
 */
import {
  Bitcoin,
  Clapperboard,
  CloudSun,
  Globe,
  Landmark,
  type LucideIcon,
  TrendingUp,
  Trophy,
} from "lucide-react";
import { type AgentCategory, agentCategories } from "#model/agents/agentRecord";
import type { ChipsSetting } from "#ui/kit/settings/setting";

/**
 * The Record type demands an icon for every AgentCategory, so a new category fails to compile
 * until it has one here.
 */
const categoryIcons: Record<AgentCategory, LucideIcon> = {
  sports: Trophy,
  politics: Landmark,
  economics: TrendingUp,
  crypto: Bitcoin,
  climate: CloudSun,
  entertainment: Clapperboard,
  world: Globe,
};

export const marketCategories = agentCategories.map((category) => ({
  ...category,
  icon: categoryIcons[category.id],
}));

/** The filter for all signals. Null allows every category, an empty list none. */
export const categoryFilter: ChipsSetting = {
  control: "chips",
  key: "allowedCategories",
  label: "Allowed categories",
  options: marketCategories,
  anyLabel: "Allow all",
};

const skipsEverySignal = (
  <span className="tavrek-loss">Nothing selected — this engine will skip every signal.</span>
);

export const engineCategorySettings = [
  engineCategoryPicker("allowedWhaleCategories", "Whale & convergence signals"),
  engineCategoryPicker("allowedMomentumCategories", "Momentum signals"),
];

function engineCategoryPicker(
  key: "allowedWhaleCategories" | "allowedMomentumCategories",
  label: string,
): ChipsSetting {
  return {
    control: "chips",
    key,
    label,
    options: agentCategories,
    anyLabel: "Any",
    width: "full",
    // Warns for an empty list only. With null the length is undefined, which isn't 0, so "Any"
    // shows no warning.
    hint: (config) => config[key]?.length === 0 && skipsEverySignal,
  };
}
