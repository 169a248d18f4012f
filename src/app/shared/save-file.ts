/**
 * Offers a blob, or the object URL of one, for download. The link joins the page, because that is where the phone build
 * sees the click.
 */
export function saveFile(file: Blob | string, name: string): void {
  const href = typeof file === 'string' ? file : URL.createObjectURL(file);
  const link = Object.assign(document.createElement('a'), { href, download: name, hidden: true });
  document.body.append(link);
  link.click();
  link.remove();
  // Some browsers read the blob only after the click has returned.
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}
