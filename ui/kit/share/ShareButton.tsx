import { Share2 } from "lucide-react";
import { socialHandle } from "#model/product/productLinks";
import { IconButton } from "../IconButton";
import { shareOnSocial } from "./socialLinks";

export interface ShareButtonProps {
  text: string;
  className?: string;
  size?: "sm" | "xs";
}

export function ShareButton({ text, className, size = "sm" }: ShareButtonProps) {
  return (
    <IconButton
      icon={Share2}
      label={`Share to ${socialHandle}`}
      isSmall={size === "xs"}
      className={className}
      onClick={() => shareOnSocial(text)}
    />
  );
}
