import { GlassPanel } from "#ui/glass/GlassPanel";
import { Isolated } from "../crash/Isolated";
import { BrandRow } from "./BrandRow";
import { Navigation, type NavigationProps } from "./Navigation";
import { WalletCard } from "./WalletCard";
import "./sidebar.css";

export function Sidebar({ page, setPage }: NavigationProps) {
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-sidebar tavrek-chrome">
      <Isolated>
        <BrandRow />
      </Isolated>
      <Isolated>
        <Navigation page={page} setPage={setPage} />
      </Isolated>
      <Isolated>
        <WalletCard />
      </Isolated>
    </GlassPanel>
  );
}
