/** Says to the user why a client's file was left as it is. */
export class ClientFileRefusal extends Error {}
