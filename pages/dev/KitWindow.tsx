import { ToastProvider } from "../../ui/kit/toasts/ToastProvider";
import { GlassBackdrop } from "../../ui/shell/backdrop/GlassBackdrop";
import { KitPage } from "./KitPage";

/** The kit by itself: it needs neither host nor engine. */
export function KitWindow() {
  return (
    <ToastProvider>
      <div className="tavrek-window">
        <GlassBackdrop />
        <KitPage />
      </div>
    </ToastProvider>
  );
}
