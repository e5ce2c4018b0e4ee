import { GlassPanel } from "../../glass/GlassPanel";
import type { PageId } from "../pages/pageIds";
import { BrandRow } from "./BrandRow";
import { Navigation } from "./Navigation";
import { WalletCard } from "./WalletCard";

export interface SidebarProps {
  page: PageId;
  setPage: (page: PageId) => void;
}

export function Sidebar({ page, setPage }: SidebarProps) {
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-sidebar tavrek-chrome">
      <BrandRow />
      <Navigation page={page} setPage={setPage} />
      <WalletCard />
    </GlassPanel>
  );
}
