const mailAddress =
  /^([^<>()[\]\\.,;:@"\s]+(\.[^<>()[\]\\.,;:@"\s]+)*|".+")@(\[(\d{1,3}\.){3}\d{1,3}\]|([a-z\d-]+\.)+[a-z]{2,})$/i;

export const isMailAddress = (address: string | null) => mailAddress.test(address ?? '');

/** Whether there is a web address in a text; words may stand before it. */
export const hasUrl = (text: string) => /(https?|ftp):\/\/\S/i.test(text);

/** Whether a text is a web address, and nothing else that a browser could run. */
export const isLink = (text: string) => /^(https?|ftp):\/\/\S/i.test(text);
