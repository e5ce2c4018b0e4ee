/*
 * Shows the input widgets of the kit, each bound to state that lives in the one component below.
 * Several widgets share a state on purpose, so that using one visibly moves the others: a number
 * field with a slider, a number field with its inline form, three rows of chips, and switches with
 * their opposites. Nothing is stored beyond the page. Disabled samples mostly show fixed values
 * instead of the shared state.
 */
import { useState } from "react";
import { toggleItem } from "#model/values/toggleItem";
import { Card } from "#ui/kit/Card";
import { Chips } from "#ui/kit/fields/Chips";
import { FormField } from "#ui/kit/fields/FormField";
import { InlineNumberInput, NumberField } from "#ui/kit/fields/NumberField";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { Select } from "#ui/kit/fields/Select";
import { Slider } from "#ui/kit/fields/Slider";
import { TextArea } from "#ui/kit/fields/TextArea";
import { TimeInput } from "#ui/kit/fields/TimeInput";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { Sample } from "./Sample";

/**
 * The id is the label itself, so the select and the chips hold readable words such as "Sports" in
 * their state.
 */
const categories = ["Sports", "Politics", "Crypto"].map((id) => ({ id, label: id }));

export function FieldSamples() {
  // Shared by the field with the suffix, the slider and the slider's label: dragging to 70 changes
  // the field to 70 and the label to "Slider at 70%".
  const [confidence, setConfidence] = useState(55);
  // Shared by the field with the prefix and the one in a row. They differ in the callback,
  // onChange against onCommit. The disabled field gets the same setter but a fixed 40, so it
  // doesn't follow.
  const [capUsd, setCapUsd] = useState(50);
  // The opposite switches show !isOn and turn the answer round before they store it. With isOn
  // true they are off; switching one on calls setIsOn(false), which turns it on and the direct
  // ones off.
  const [isOn, setIsOn] = useState(true);
  // Must be an id from the list of categories, as that is what the select is given to choose from.
  const [category, setCategory] = useState("Sports");
  // A list, unlike the single category above, since several chips can be chosen at once.
  const [chosen, setChosen] = useState(["Sports"]);
  // Kept as text in the form HH:MM, not as a date or a number of minutes.
  const [time, setTime] = useState("19:30");
  // Its length feeds the hint, which reads "0 / 4000" at the start. The count is of UTF-16 units,
  // so many an emoji counts as 2.
  const [guide, setGuide] = useState("");
  // One set of props spread into three rows of chips that differ in tone and size only, so a chip
  // toggled in one row changes in all three. The new list is made from the chosen ids of this
  // render.
  const chips = { options: categories, chosen, onToggle: (id: string) => setChosen(toggleItem(chosen, id)) };
  return (
    <>
      <Sample title="Fields">
        <div className="kit-fields">
          <FormField label="Suffix, 1 to 100">
            <NumberField value={confidence} onChange={setConfidence} min={1} max={100} suffix="%" />
          </FormField>
          <FormField label="Prefix">
            <NumberField value={capUsd} onChange={setCapUsd} prefix="$" />
          </FormField>
          <FormField label="Disabled">
            <NumberField value={40} onChange={setCapUsd} disabled suffix="¢" />
          </FormField>
          <FormField label="In a row">
            <InlineNumberInput value={capUsd} onCommit={setCapUsd} />
          </FormField>
          <FormField label="Error">
            <input className="tavrek-input is-error" defaultValue="150" />
          </FormField>
          <FormField label="Empty">
            <input className="tavrek-input" placeholder="Profile name" />
          </FormField>
          <FormField label="Select">
            <Select options={categories} value={category} onChange={setCategory} />
          </FormField>
          <FormField label="Time">
            <TimeInput value={time} onChange={setTime} />
          </FormField>
          <FormField label={`Slider at ${confidence}%`}>
            <Slider value={confidence} onChange={setConfidence} min={0} max={100} />
          </FormField>
        </div>
        <FormField label="Text area" hint={`${guide.length} / 4000`}>
          <TextArea value={guide} onChange={setGuide} rows={3} placeholder="How the agent should trade" />
        </FormField>
        <TextArea value='{ "name": "Read-only code" }' isCode rows={2} aria-label="Code" />
        <Chips {...chips} />
        <Chips {...chips} tone="win" isSmall />
        <Chips {...chips} tone="loss" isSmall />
      </Sample>
      <Sample title="Switches">
        <Card>
          <ToggleRow
            checked={isOn}
            onChange={setIsOn}
            label="Trade whale signals"
            description="Follow $2.5k+ taker orders into the same side."
          />
          <ToggleRow checked={!isOn} onChange={(on) => setIsOn(!on)} label="Restrict to a weekly window" />
          <ToggleRow
            checked={false}
            onChange={setIsOn}
            label="Unlimited daily new positions"
            description="Off = enforce the daily cap above."
            disabled
          />
        </Card>
        <div className="kit-row">
          <PlainSwitch checked={isOn} onChange={setIsOn} label="Plain" />
          <PlainSwitch checked={!isOn} onChange={(on) => setIsOn(!on)} label="Plain, the opposite" />
          <PlainSwitch checked onChange={setIsOn} label="Plain, disabled" disabled />
        </div>
      </Sample>
    </>
  );
}
