import type { ReactNode } from "react";
import { openInBrowser } from "#ui/kit/share/openInBrowser";

/** A link within a sentence that opens in the default browser. */
export function OutsideLink({ url, children }: { url: string; children: ReactNode }) {
  return (
    <button type="button" className="tavrek-link" title={url} onClick={() => openInBrowser(url)}>
      {children}
    </button>
  );
}
