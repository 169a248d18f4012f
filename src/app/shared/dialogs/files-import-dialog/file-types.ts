/** The MIME subtypes accepted for each file type; browsers and operating systems report different ones. */
const subtypes: Record<string, readonly string[]> = {
  jpg: ['jpg', 'jpeg'],
  jpeg: ['jpg', 'jpeg'],
  png: ['png'],
  pdf: ['pdf'],
  txt: ['txt', 'plain'],
  css: ['css'],
  html: ['html'],
  json: ['json'],
  csv: ['csv', 'vnd.ms-excel'],
  xls: ['msexcel', 'vnd.ms-excel', 'octet-stream'],
  xlsx: ['vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'octet-stream', 'zip'],
  doc: ['msword', 'octet-stream', 'zip'],
  docx: ['vnd.openxmlformats-officedocument.wordprocessingml.document', 'octet-stream', 'zip'],
};

/** Images are listed by MIME type, which makes phones offer the camera. */
const pictures: Record<string, string> = { jpg: 'image/jpeg', jpeg: 'image/jpeg', png: 'image/png' };

/** "image/jpg" and "jpg" are the same kind. */
export const kindOf = (allowed: string) => allowed.slice(allowed.indexOf('/') + 1);

export function isAllowed(subtype: string, fileTypes: readonly string[]): boolean {
  return fileTypes.some((allowed) => subtypes[kindOf(allowed)]?.includes(subtype));
}

/** Returns the `accept` attribute of a file input. */
export function acceptList(fileTypes: readonly string[]): string {
  return fileTypes.map((allowed) => pictures[kindOf(allowed)] ?? `.${kindOf(allowed)}`).join(',');
}
