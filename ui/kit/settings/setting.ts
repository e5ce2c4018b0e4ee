import type { ReactNode } from "react";
import type { AppConfig, ConfigKey, ConfigKeyOf, ConfigPatch } from "#model/config/appConfig";
import type { ConfirmQuestion } from "../dialogs/useConfirm";
import type { ChipOption } from "../fields/Chips";
import type { Choice } from "../fields/Choices";

/** One row of a settings table; `SettingsGrid` draws it. Its key decides which controls and values it may name. */
export type Setting = NumberSetting | ToggleSetting | ChoiceSetting | TimeSetting | ChipsSetting;

interface BaseSetting<Value> {
  label: string;
  hint?: ReactNode | ((config: AppConfig) => ReactNode);
  /** The columns it takes: two for buttons and one for fields, unless named here. A toggle always takes a line. */
  width?: "single" | "double" | "full";
  /** A hidden setting keeps its value. */
  visibleWhen?: (config: AppConfig) => boolean;
  disabledWhen?: (config: AppConfig) => boolean;
  /** Asks before the setting changes to the value `when`. */
  confirm?: ConfirmQuestion & { when: Value };
}

export type NumberSetting = BaseSetting<never> & {
  control: "number";
  /** Range and step are in the unit that is shown. */
  min?: number;
  max?: number | ((config: AppConfig) => number);
  step?: number;
  prefix?: string;
  suffix?: string;
  /** What an emptied field stands for; without it, the field shows the stored value again. */
  whenEmptied?: number;
  /** Rounds what is typed to a whole number. */
  isWhole?: boolean;
  /** Further keys for the same patch. */
  alsoWrite?: (stored: number | null) => ConfigPatch | null;
} & (
    | {
        key: ConfigKeyOf<number>;
        /** `fraction`: 2 (% or ¢) is stored as 0.02. `negative`: a loss of 50 is stored as -50. */
        storedAs?: "fraction" | "negative";
        /** A typed -80 means 80: as it is, or raised to 0, it would switch the guard off. `negative` implies it. */
        isGuard?: boolean;
      }
    | {
        key: Exclude<ConfigKeyOf<number | null>, ConfigKeyOf<number>>;
        /** 0 or less is stored as null. */
        storedAs: "nullForNone";
        isGuard?: never;
      }
  );

export interface ToggleSetting extends BaseSetting<boolean> {
  control: "toggle";
  key: ConfigKeyOf<boolean>;
}

/** `choices` are buttons side by side, `select` is a drop-down list. */
type ChoiceSetting = {
  [Key in ChoiceKey]: BaseSetting<AppConfig[Key]> & {
    control: "choices" | "select";
    key: Key;
    options: readonly (Choice<AppConfig[Key]> & { label: string })[];
  };
}[ChoiceKey];

type ChoiceKey = ConfigKeyOf<string | number | boolean>;

interface TimeSetting extends BaseSetting<never> {
  control: "time";
  key: { [Key in ConfigKey]: string extends AppConfig[Key] ? Key : never }[ConfigKey];
}

export type ChipsSetting = BaseSetting<never> & {
  control: "chips";
  options: readonly ChipOption<string>[];
  /** Stores the list in the order of the options, not in that of the clicks. */
  isSorted?: boolean;
} & (
    | { key: ConfigKeyOf<string[]>; anyLabel?: never }
    | {
        key: Exclude<ConfigKeyOf<string[] | null>, ConfigKeyOf<string[]>>;
        /** The chip that stores null, which stands for all options. */
        anyLabel: string;
      }
  );
