/*
 * Draws an icon button that, when clicked, hands the prefix from the nearest `SharePrefixContext`
 * and its own text to `shareOnSocial`.
 */
import { Share2 } from "lucide-react";
import { createContext, use } from "react";
import { socialHandle } from "#model/product/productLinks";
import { IconButton } from "../IconButton";
import { shareOnSocial } from "./socialLinks";

export interface ShareButtonProps {
  text: string;
  className?: string;
  size?: "sm" | "xs";
}

/** Stands before every text that is shared. */
export const SharePrefixContext = createContext("");

export function ShareButton({ text, className, size = "sm" }: ShareButtonProps) {
  // The text follows the prefix directly, so a provider that wants a space between them must
  // include it.
  const prefix = use(SharePrefixContext);
  return (
    <IconButton
      icon={Share2}
      label={`Share to ${socialHandle}`}
      isSmall={size === "xs"}
      className={className}
      onClick={() => shareOnSocial(prefix + text)}
    />
  );
}
