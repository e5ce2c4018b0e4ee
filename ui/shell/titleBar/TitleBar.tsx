import { GlassPanel } from "#ui/glass/GlassPanel";
import { Pill } from "#ui/kit/Pill";
import { useApp } from "../store/useApp";
import { BrandMark } from "./BrandMark";
import { EngineStatus } from "./EngineStatus";
import { WindowButtons } from "./WindowButtons";
import "./titleBar.css";

/** The window has no frame of its own: this bar moves it, and says how the engine does. */
export function TitleBar() {
  const version = useApp(({ appVersion }) => appVersion);
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-titlebar tavrek-chrome">
      <BrandMark />
      <span className="tavrek-wordmark">Tavrek Wendrel</span>
      <Pill>v{version}</Pill>
      <EngineStatus />
      <WindowButtons />
    </GlassPanel>
  );
}
