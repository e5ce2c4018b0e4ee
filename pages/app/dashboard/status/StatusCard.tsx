import { CircleAlert, CircleCheck } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { toneClasses } from "#ui/kit/toneClasses";
import type { PageId } from "#ui/shell/pages/pageIds";
import { useApp } from "#ui/shell/store/useApp";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { regionLimit } from "../banners/regionLimit";
import { listStatusLines, type StatusLine } from "./listStatusLines";
import { ScannerFigures } from "./ScannerFigures";
import { TradingDiagnosisPanel } from "./TradingDiagnosisPanel";

type Nav = (page: PageId) => void;

export function StatusCard({ onNav }: { onNav: Nav }) {
  const backend = useApp(({ backend }) => backend);
  const credentials = useApp(({ credentials }) => credentials);
  const config = useApp(({ config }) => config);
  const account = useCurrentAccount();
  const hasBanner = regionLimit(account) !== null || Boolean(account?.unredeemedWinningsStale);
  return (
    <Card header="Status">
      <div className="tavrek-card-body">
        {listStatusLines({ backend, credentials, config, hasBanner }).map((line) => (
          <StatusRow key={line.label} line={line} onNav={onNav} />
        ))}
        <ScannerFigures />
        <TradingDiagnosisPanel />
      </div>
    </Card>
  );
}

function StatusRow({ line: { label, tone, action }, onNav }: { line: StatusLine; onNav: Nav }) {
  const Icon = tone === "good" ? CircleCheck : CircleAlert;
  return (
    <div className="tavrek-statusline">
      <Icon className={`tavrek-icon ${toneClasses[tone]}`} aria-hidden />
      <span>{label}</span>
      {action && (
        <GlassButton isSmall onClick={() => onNav(action.page)}>
          {action.label}
        </GlassButton>
      )}
    </div>
  );
}
