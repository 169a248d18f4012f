/** Returns a one-page PDF with a heading and some lines of Latin-1 text. */
export function pdf(heading: string, ...lines: string[]): Buffer {
  // Parentheses delimit a PDF string and the backslash escapes, so these characters get a
  // backslash: "a(b" becomes "a\(b". The Td then moves 28 units down for the next line.
  const text = (line: string) => `(${line.replace(/[()\\]/g, '\\$&')}) Tj 0 -28 Td`;
  const content = `BT 60 770 Td /F 18 Tf ${text(heading)} /F 11 Tf ${lines.map(text).join(' ')} ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let file = '%PDF-1.4\n';
  let index = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`;
  for (const [place, object] of objects.entries()) {
    // The offset is taken before the object is appended. Characters can stand for bytes here
    // because latin1 writes one byte per UTF-16 unit.
    index += `${String(file.length).padStart(10, '0')} 00000 n \n`;
    file += `${place + 1} 0 obj\n${object}\nendobj\n`;
  }
  const trailer = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file + index + trailer, 'latin1');
}
