import { Share2 } from "lucide-react";
import { socialHandle } from "../../../model/product/productLinks";
import { joinClasses } from "../../glass/joinClasses";
import { shareOnSocial } from "./socialLinks";

export interface ShareButtonProps {
  text: string;
  className?: string;
  size?: "sm" | "xs";
}

export function ShareButton({ text, className, size = "sm" }: ShareButtonProps) {
  const title = `Share to ${socialHandle}`;
  return (
    <button
      type="button"
      className={joinClasses("tavrek-btn-icon", size === "xs" && "is-xs", className)}
      title={title}
      aria-label={title}
      onClick={() => shareOnSocial(text)}
    >
      <Share2 className="tavrek-icon tavrek-icon-sm" aria-hidden />
    </button>
  );
}
