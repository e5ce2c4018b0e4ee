import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { PageFrame } from "#ui/kit/PageFrame";
import { Section } from "#ui/kit/Section";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useApp } from "#ui/shell/store/useApp";
import { AccountModePanel } from "./AccountModePanel";
import { AiProviderSettings, type UpdateSetting } from "./aiProvider/AiProviderSettings";

/** What belongs to the whole application rather than to one engine. */
export function SettingsPage({ onNav }: PageProps) {
  const config = useApp(({ config }) => config);
  const change = useConfigChange();
  const update: UpdateSetting = (key, value) => change({ [key]: value });

  if (!config) return <PageFrame title="Settings">Loading…</PageFrame>;
  return (
    <PageFrame
      title="Settings"
      subtitle="Paper | Live and the AI provider. Each trading engine — Main Engine (whales + momentum), Crypto, Copy Trading, Perps and Scripts — has its own page and its own on/off switch."
    >
      <Section
        title="Account"
        description="Paper | Live for the whole app. Paper is the default and needs no wallet; Live is a deliberate checklist."
      >
        <AccountModePanel onNav={onNav} />
      </Section>
      <AiProviderSettings config={config} update={update} />
    </PageFrame>
  );
}
