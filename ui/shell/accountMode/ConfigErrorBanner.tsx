import { isAccountLive } from "#model/config/accountMode";
import { GlassButton } from "#ui/glass/GlassButton";
import { Banner } from "#ui/kit/Banner";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useEngineRestart } from "../services/useEngineRestart";
import { useApp } from "../store/useApp";
import "./accountBanner.css";

const risks = {
  paper: "If the app was Live before, the engine may still be Live and send real orders.",
  live: "It may still trade with its old mode, switches and limits.",
};

/**
 * Stands below every page while the engine runs on older settings than the window shows. It comes and goes while the user
 * changes settings, and above the page it would move the next field away from under the pointer.
 */
export function ConfigErrorBanner() {
  const configError = useApp(({ backend }) => backend.configError);
  const mode = useApp(({ config }) => (config && isAccountLive(config) ? "live" : "paper"));
  const { isRestarting, restart } = useEngineRestart();
  if (!configError) return null;
  return (
    <div role="alert" className="tavrek-account-banner is-below">
      <Banner
        tone="loss"
        title="The engine has not taken your latest settings"
        action={
          <GlassButton variant="danger" disabled={isRestarting} onClick={restart}>
            Restart engine
          </GlassButton>
        }
      >
        {risks[mode]} The app keeps trying.
        <p className="tavrek-hint">{friendlyError(configError)}</p>
      </Banner>
    </div>
  );
}
