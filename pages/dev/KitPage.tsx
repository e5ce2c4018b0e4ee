/*
 * Puts the sample groups on one page: three columns side by side, and the settings below them. It
 * passes no props to the groups, so each one brings its own data and state. The dialog group uses
 * toasts, so the page has to be rendered inside a ToastProvider, as KitWindow does.
 */
import { PageFrame } from "#ui/kit/PageFrame";
import { ActionSamples } from "./ActionSamples";
import { ButtonSamples } from "./ButtonSamples";
import { ChartSamples } from "./ChartSamples";
import { ChoiceSamples } from "./ChoiceSamples";
import { DialogSamples } from "./DialogSamples";
import { FieldSamples } from "./FieldSamples";
import { FigureSamples } from "./FigureSamples";
import "./kitPage.css";
import { NoticeSamples } from "./NoticeSamples";
import { SettingSamples } from "./SettingSamples";
import { TextSamples } from "./TextSamples";

/** Every widget of the kit in all its states, for those who build with it. */
export function KitPage() {
  // Unlike the fields and choices above it, SettingSamples works on the app's own config, which it
  // fetches through the bridge.
  return (
    <PageFrame title="Kit" subtitle="Every widget in all its states.">
      <div className="kit-columns">
        <div className="tavrek-stack">
          <TextSamples />
          <ButtonSamples />
          <FigureSamples />
          <ChartSamples />
        </div>
        <div className="tavrek-stack">
          <FieldSamples />
          <ChoiceSamples />
        </div>
        <div className="tavrek-stack">
          <ActionSamples />
          <DialogSamples />
          <NoticeSamples />
        </div>
      </div>
      <SettingSamples />
    </PageFrame>
  );
}
