/** Every question before a start and every hint beside a switch says this of real orders. */
export const paperSentence = "While the app is in Paper, it sends nothing.";
