/*
 * Draws a table of settings and turns each edit into a configuration patch. Settings are grouped
 * into runs, each visible one becomes a row, and the row picks its control and converts between
 * stored and shown values. Every edit goes up through one shared `onChange`, which may ask the
 * user first and then stores through `write` or `changeConfig`. Rows are memoised on `rowInputs`,
 * so anything more that a row comes to read from the configuration must be listed there, or the
 * row goes stale.
 */
import { Fragment, memo, useCallback } from "react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { type ConfigChange, changeConfig } from "../config/changeConfig";
import { useConfigChange } from "../config/useConfigChange";
import { useConfirm } from "../dialogs/useConfirm";
import { Chips } from "../fields/Chips";
import { Choices } from "../fields/Choices";
import { LabeledControl } from "../fields/FormField";
import { NumberField } from "../fields/NumberField";
import { Select } from "../fields/Select";
import { TimeInput } from "../fields/TimeInput";
import { ToggleRow } from "../fields/ToggleRow";
import { useNewest } from "../useNewest";
import type { Setting, ToggleSetting } from "./setting";
import { chipsPatch, ignoresSign, maxOf, numberPatch, shownNumber } from "./settingValues";

export interface SettingsGridProps {
  /** Keep the table outside the component: a row that is made anew renders at every change. */
  settings: readonly Setting[];
  config: AppConfig;
  /** Takes the place of `changeConfig`, for a page that does more after a change. A rejection shows as a toast. */
  write?: (patch: ConfigPatch) => Promise<unknown>;
  /** For grids of many settings: hints become tooltips, except those of toggles. */
  isCompact?: boolean;
}

/**
 * `Row` narrows only `setting`; `onChange` still takes any `Setting`, so a row can pass its
 * callback on to `SettingControl` unchanged.
 */
interface RowProps<Row = Setting> extends Pick<SettingsGridProps, "config" | "isCompact"> {
  setting: Row;
  /** Resolves to whether the change was stored. */
  onChange: (setting: Setting, change: ConfigChange) => Promise<boolean>;
}

type Scalar = string | number | boolean;

const widthClasses = { single: undefined, double: "is-two", full: "is-full" };

/** Draws a table of settings, in its order, and stores every change at once. It belongs directly in a `Card`. */
export function SettingsGrid({ settings, config, write, isCompact }: SettingsGridProps) {
  const [ask, dialog] = useConfirm();
  // `write` takes only finished patches, so a change given as a function is worked out from the
  // `config` prop first. `changeConfig` gets the function itself.
  const store = useConfigChange(
    write ? (change) => write(typeof change === "function" ? change(config) : change) : changeConfig,
  );

  // Asks only when the patch brings the value `when` and the configuration doesn't hold it yet:
  // with `when: false`, going from true to false asks, and the way back doesn't. Changes given as
  // functions, as chips send them, are never asked about. A no resolves to false, and nothing is
  // stored.
  const change = async ({ key, confirm }: Setting, patch: ConfigChange) => {
    const needsConfirming =
      confirm && typeof patch !== "function" && patch[key] === confirm.when && config[key] !== confirm.when;
    return (!needsConfirming || (await ask(confirm))) && store(patch);
  };
  // Rows that skip a render keep their callback, which must still see the newest props.
  const newestChange = useNewest(change);
  const onChange = useCallback<RowProps["onChange"]>(
    (...args) => newestChange.current(...args),
    [newestChange],
  );

  return (
    <>
      {groupRuns(settings).map((run) => {
        // Hidden settings are dropped only after the grouping, so a hidden toggle still parts the
        // fields before it from those after it.
        const rows = run
          .filter(({ visibleWhen }) => visibleWhen?.(config) ?? true)
          .map((setting) => (
            <SettingRow
              key={setting.key}
              setting={setting}
              config={config}
              isCompact={isCompact}
              onChange={onChange}
            />
          ));
        // The first setting of the run gives the key even while it is hidden, so the block keeps
        // its identity when rows come and go.
        const [{ key, control }] = run;
        // Toggles stand without a wrapper, and a run whose rows are all hidden leaves no empty
        // block behind.
        if (control === "toggle" || rows.length === 0) return <Fragment key={key}>{rows}</Fragment>;
        return (
          <div key={key} className="tavrek-knobs">
            {rows}
          </div>
        );
      })}
      {dialog}
    </>
  );
}

/** Toggles take a line each; the settings between them share columns. */
function groupRuns(settings: readonly Setting[]) {
  // The type promises at least one setting in a run, which lets `run[0]` be read without a check.
  const runs: [Setting, ...Setting[]][] = [];
  for (const setting of settings) {
    const run = runs.at(-1);
    // Order is kept and only neighbours join: number, number, toggle, select makes three runs.
    if (run && (run[0].control === "toggle") === (setting.control === "toggle")) run.push(setting);
    else runs.push([setting]);
  }
  return runs;
}

/** All that a row reads from the configuration; it renders when one of these changes. */
function rowInputs({ setting, config, isCompact }: RowProps): unknown[] {
  // Entries are compared by position with `===`, so each needs a fixed place and a value that is
  // equal when nothing has changed. A hint function that returns new elements each time makes its
  // row render each time.
  return [
    setting,
    isCompact,
    // Lists arrive from the host as new objects every time.
    JSON.stringify(config[setting.key]),
    hintOf(setting, config),
    setting.disabledWhen?.(config),
    setting.control === "number" && maxOf(setting, config),
  ];
}

/**
 * True makes `memo` skip the render. `onChange` is left out of the comparison, which is sound only
 * because that callback looks up the newest handler when it is called.
 */
function hasSameInputs(before: RowProps, after: RowProps): boolean {
  const inputs = rowInputs(after);
  return rowInputs(before).every((input, index) => input === inputs[index]);
}

function hintOf({ hint }: Setting, config: AppConfig) {
  return typeof hint === "function" ? hint(config) : hint;
}

const SettingRow = memo(function SettingRow({ setting, config, isCompact, onChange }: RowProps) {
  // Only a plain string can become a tooltip in a compact grid; any other hint is still passed as
  // `hint`.
  const hint = hintOf(setting, config);
  if (setting.control === "toggle") {
    return (
      <ToggleRow
        label={setting.label}
        description={hint}
        checked={config[setting.key]}
        disabled={setting.disabledWhen?.(config)}
        onChange={(isOn) => onChange(setting, { [setting.key]: isOn })}
      />
    );
  }
  const isButtons = setting.control === "choices" || setting.control === "chips";
  return (
    <LabeledControl
      label={setting.label}
      isGroup={isButtons}
      className={widthClasses[setting.width ?? (isButtons ? "double" : "single")]}
      {...(isCompact && typeof hint === "string" ? { tooltip: hint } : { hint })}
    >
      <SettingControl setting={setting} config={config} onChange={onChange} />
    </LabeledControl>
  );
}, hasSameInputs);

function SettingControl({ setting, config, onChange }: RowProps<Exclude<Setting, ToggleSetting>>) {
  const disabled = setting.disabledWhen?.(config);
  // For controls whose value is already in its stored form. Numbers and chips need a conversion
  // and build their own patches.
  const set = (value: Scalar) => onChange(setting, { [setting.key]: value });
  switch (setting.control) {
    // The field works in the shown unit: a stored 0.02 appears as 2, and a typed 3 goes back as
    // 0.03. `numberPatch` reads the configuration only for the maximum, which `rowInputs`
    // compares, so the row's `config` is new enough for it.
    case "number":
      return (
        <NumberField
          value={shownNumber(setting, config)}
          min={setting.min}
          max={maxOf(setting, config)}
          step={setting.step}
          whenEmptied={setting.whenEmptied}
          ignoresSign={ignoresSign(setting)}
          prefix={setting.prefix}
          suffix={setting.suffix}
          disabled={disabled}
          onChange={(typed) => onChange(setting, numberPatch(setting, typed, config))}
        />
      );
    case "select":
      return (
        <Select<Scalar>
          options={setting.options}
          value={config[setting.key]}
          disabled={disabled}
          onChange={set}
        />
      );
    case "choices":
      return (
        <Choices<Scalar>
          choices={setting.options}
          chosen={config[setting.key]}
          disabled={disabled}
          onChoose={set}
        />
      );
    case "time":
      return <TimeInput value={config[setting.key]} disabled={disabled} onChange={set} />;
    // A stored null lights every chip, the one for null included: options a, b, c give [null, a,
    // b, c]. The patch is a function of the newest configuration, so a second quick click builds
    // on the first.
    case "chips":
      return (
        <Chips<string | null>
          options={
            setting.anyLabel ? [{ id: null, label: setting.anyLabel }, ...setting.options] : setting.options
          }
          chosen={config[setting.key] ?? [null, ...setting.options.map(({ id }) => id)]}
          disabled={disabled}
          onToggle={(id) => onChange(setting, (newest) => chipsPatch(setting, id, newest))}
        />
      );
  }
}
