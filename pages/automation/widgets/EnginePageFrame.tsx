import { RefreshCw } from "lucide-react";
import type { ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { oldestOf } from "./oldestOf";
import "./enginePage.css";

/** The page's own, apart from the application's simple and advanced mode. */
type PageMode = "simple" | "advanced";

export interface EnginePageFrameProps {
  title: string;
  subtitle: string;
  pageMode: PageMode;
  onPageModeChange: (mode: PageMode) => void;
  /** What the page asks the engine. */
  readings: readonly EngineData<unknown>[];
  engineSwitch: ReactNode;
  children: ReactNode;
}

const pageModes = [
  { value: "simple", label: "Simple", title: "Presets and the essential money knobs only" },
  { value: "advanced", label: "Advanced", title: "Every setting the engine has" },
] as const;

/** An engine's page: its switch, what keeps its figures from being read, then a stack of cards. */
export function EnginePageFrame({
  title,
  subtitle,
  pageMode,
  onPageModeChange,
  readings,
  engineSwitch,
  children,
}: EnginePageFrameProps) {
  const error = readings.find(({ error }) => error)?.error;
  const hasData = readings.some(({ last }) => last);
  const reloadAll = () => {
    for (const { reload } of readings) reload();
  };
  return (
    <PageFrame
      title={title}
      subtitle={subtitle}
      problem={hasData ? error : null}
      asOf={oldestOf(...readings.map(({ asOf }) => asOf))}
      actions={
        <>
          <SegmentedControl options={pageModes} value={pageMode} onChange={onPageModeChange} />
          <GlassButton icon={RefreshCw} onClick={reloadAll}>
            Refresh
          </GlassButton>
        </>
      }
    >
      {engineSwitch}
      <div className="tavrek-stack engine-page-body">
        <EngineDownBanner />
        <NoticeBox tone="bad">{!hasData && error}</NoticeBox>
        {children}
      </div>
    </PageFrame>
  );
}
