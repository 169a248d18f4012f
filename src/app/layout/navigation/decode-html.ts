/** "Padres &amp; madres" → "Padres & madres". Nothing in the text is run, loaded or taken for an element. */
export function decodeHTML(text: string): string {
  if (!text.includes('&') || typeof DOMParser === 'undefined') return text;
  const page = new DOMParser().parseFromString(text.replaceAll('<', '&lt;'), 'text/html');
  return page.body.textContent ?? text;
}
