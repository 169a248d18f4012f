/** Makes a URL decodable: what is not UTF-8 is read as Latin-1, and a "%" without a code as itself. */
export function withValidCodes(url: string): string {
  return url
    .replace(/%(?![\da-f]{2})/gi, '%25')
    .replace(/(%[\da-f]{2})+/gi, (codes) => (isValid(codes) ? codes : encodeURIComponent(inLatin1(codes))));
}

function isValid(codes: string): boolean {
  try {
    return !!decodeURIComponent(codes);
  } catch {
    return false;
  }
}

const inLatin1 = (codes: string) =>
  codes.replace(/%(..)/g, (_, code: string) => String.fromCharCode(parseInt(code, 16)));
