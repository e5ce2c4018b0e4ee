import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { GlassBackdrop } from "#ui/shell/backdrop/GlassBackdrop";
import { KitPage } from "./KitPage";

/** The kit by itself, without the frame around the pages. */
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
