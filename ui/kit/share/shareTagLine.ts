import { productPageLabel, socialHandle } from "#model/product/productLinks";

/** The last line of every shared text. */
export const shareTagLine = `Free Polymarket auto-trader by ${socialHandle} · ${productPageLabel}`;
