import { productLinks, socialHandle } from "#model/product/productLinks";

/** Closes every text that is shared. */
export const shareTagLine = `Free Polymarket auto-trader by ${socialHandle} · ${productLinks.productPage.replace(/^https?:\/\//, "")}`;
