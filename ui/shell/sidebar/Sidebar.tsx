import { GlassPanel } from "#ui/glass/GlassPanel";
import { BrandRow } from "./BrandRow";
import { Navigation, type NavigationProps } from "./Navigation";
import { WalletCard } from "./WalletCard";
import "./sidebar.css";

export function Sidebar({ page, setPage }: NavigationProps) {
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-sidebar tavrek-chrome">
      <BrandRow />
      <Navigation page={page} setPage={setPage} />
      <WalletCard />
    </GlassPanel>
  );
}
