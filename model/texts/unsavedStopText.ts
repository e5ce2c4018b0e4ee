/** Begins the error of a stop that holds, but could not be saved. */
export const UNSAVED_STOP_TEXT = "Stopped until you quit the application, but not saved";
