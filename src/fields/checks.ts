const mailAddress =
  /^([^<>()[\]\\.,;:@"\s]+(\.[^<>()[\]\\.,;:@"\s]+)*|".+")@(\[(\d{1,3}\.){3}\d{1,3}\]|([a-z\d-]+\.)+[a-z]{2,})$/i;

export const validEmail = (address: string | null) => mailAddress.test(address ?? '');

/** Whether a web address can be opened. */
export const ValidUrl = (address: string) => /^(https?|ftp):\/\/\S/i.test(address);
