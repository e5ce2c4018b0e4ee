import type { AppConfig } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { PageFrame } from "#ui/kit/PageFrame";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useApp } from "#ui/shell/store/useApp";
import { AutopilotSection } from "./autopilot/AutopilotSection";
import { useAgentsData } from "./useAgentsData";

const SUBTITLE =
  "Connect Claude, Cursor, Codex or any MCP client — or let Autopilot run one for you. Watch it research, let it trade on paper, and let the scoreboard say whether it beats the market.";

export function AiAgentsPage(props: PageProps) {
  const config = useApp(({ config }) => config);
  return config ? (
    <LoadedPage {...props} config={config} />
  ) : (
    <PageFrame title={props.title} subtitle={SUBTITLE} />
  );
}

function LoadedPage({ title, config, onNav }: PageProps & { config: AppConfig }) {
  const data = useAgentsData(config);
  return (
    <PageFrame
      title={title}
      subtitle={SUBTITLE}
      actions={<GlassButton onClick={data.reloadAll}>Refresh</GlassButton>}
    >
      {/* flow */}

      {/* list */}

      {/* approvals */}

      {/* settings */}

      <AutopilotSection onNav={onNav} />

      {/* scoreboard and activity */}

      {/* go live */}
    </PageFrame>
  );
}
