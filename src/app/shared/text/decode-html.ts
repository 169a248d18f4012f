/**
 * "Padres &amp; madres" → "Padres & madres". Nothing in the text is run, loaded or taken for an element. The document is
 * passed in because the rendering server has no global one.
 */
export function decodeHTML(text: string, document: Document): string {
  if (!text.includes('&')) return text;
  const box = document.createElement('div');
  box.innerHTML = text.replaceAll('<', '&lt;');
  return box.textContent ?? text;
}
