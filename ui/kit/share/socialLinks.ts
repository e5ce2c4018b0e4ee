import { productLinks } from "#model/product/productLinks";
import { openInBrowser } from "./openInBrowser";

/** Opens the composer of a post that already holds the text. */
export function shareOnSocial(text: string): Promise<void> {
  return openInBrowser(`${productLinks.postComposer}?text=${encodeURIComponent(text)}`);
}

export function openSocialProfile(): Promise<void> {
  return openInBrowser(productLinks.socialProfile);
}
