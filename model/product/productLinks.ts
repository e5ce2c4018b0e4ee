/** The name under which the product is found on social networks. */
export const socialHandle = "@tavrekwendrel";

/** Where a new trader opens an account with the exchange. */
export const signUpLink = "https://polymarket.com";

export const makerLinks = {
  site: "https://tavrek.example",
  productPage: "https://tavrek.example/wendrel",
  toolsPage: "https://tavrek.example/tools",
  community: "https://tavrek.example/community",
  setupVideo: "https://tavrek.example/wendrel/setup-video",
};

const withoutScheme = (address: string) => address.replace(/^https?:\/\//, "");

/** The maker's site as texts show it. */
export const makerDomain = withoutScheme(makerLinks.site);

/** The product's page as texts show it. */
export const productPageLabel = withoutScheme(makerLinks.productPage);

export const exchangeLinks = {
  site: "https://polymarket.com",
  docs: "https://docs.polymarket.com",
  clobApi: "https://docs.polymarket.com/developers/CLOB/introduction",
  terms: "https://polymarket.com/tos",
};

/** Every other address outside the application that the product points to. */
export const productLinks = {
  makerName: "tavrek.example",
  support: "https://tavrek.example/support",
  /** Takes the text of a post as the query parameter `text`. */
  postComposer: "https://x.com/intent/post",
  socialProfile: "https://x.com/tavrekwendrel",
};

/** The product's application id at Discord. Empty: no presence is shown. */
export const discordApplicationId = "";
