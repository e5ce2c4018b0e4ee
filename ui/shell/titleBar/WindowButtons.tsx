import { Copy, Minus, Square, X } from "lucide-react";
import { useEffect, useState } from "react";
import { tavrek } from "#ui/bridge";

export function WindowButtons() {
  const isMaximized = useIsMaximized();
  const SizeIcon = isMaximized ? Copy : Square;
  const sizeLabel = isMaximized ? "Restore" : "Maximize";
  return (
    <div className="tavrek-winbuttons">
      <button type="button" aria-label="Minimize" onClick={() => tavrek.window.minimize()}>
        <Minus className="tavrek-icon" aria-hidden />
      </button>
      <button type="button" aria-label={sizeLabel} onClick={() => tavrek.window.maximize()}>
        <SizeIcon className="tavrek-icon tavrek-icon-sm" aria-hidden />
      </button>
      <button type="button" aria-label="Close" onClick={() => tavrek.window.close()}>
        <X className="tavrek-icon" aria-hidden />
      </button>
    </div>
  );
}

function useIsMaximized(): boolean {
  const [isMaximized, setIsMaximized] = useState(false);

  useEffect(() => {
    let isAnswerNews = true;
    const hear = (news: boolean) => {
      isAnswerNews = false;
      setIsMaximized(news);
    };
    tavrek.window.isMaximized().then((answer) => isAnswerNews && setIsMaximized(answer), ignore);
    const endSubscription = tavrek.window.onMaximizeChange(hear);
    return () => {
      isAnswerNews = false;
      endSubscription();
    };
  }, []);

  return isMaximized;
}

/** The button then offers to maximize, and the host toggles all the same. */
function ignore(): void {}
