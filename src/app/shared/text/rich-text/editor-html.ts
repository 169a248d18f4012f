import DOMPurify from 'dompurify';
import { withScheme } from '@core/addresses';

const tags =
  'a b u s i p br ul ol li dl dt dd span img italic underline blockquote strong bold em svg path iframe ' +
  'h1 h2 h3 h4 h5 h6 sub sup style table thead tbody tfoot tr th td';
const attributes =
  'href class style src alt width height target rel fill fill-opacity dir tabindex data-version data-layer ' +
  'controlslist version viewBox frameborder allowfullscreen';

/** Sanitises a stored page before it is loaded into the editor. */
export function cleanPage(html: string): string {
  const clean = DOMPurify.sanitize(html, { ALLOWED_TAGS: tags.split(' '), ALLOWED_ATTR: attributes.split(' ') });
  const page = new DOMParser().parseFromString(clean, 'text/html').body;
  for (const paragraph of page.querySelectorAll('p:empty')) paragraph.innerHTML = '<br>';
  // The editor knows plain cells only, and would merge a row of headings into one cell.
  for (const heading of page.querySelectorAll('th'))
    heading.outerHTML = `<td><strong>${heading.innerHTML}</strong></td>`;
  // Some stored pages have Base64 images without the "data:" prefix.
  for (const image of page.querySelectorAll('img')) {
    const source = image.getAttribute('src') ?? '';
    if (/^image\/[\w.+-]+;base64,/i.test(source)) image.setAttribute('src', `data:${source}`);
  }
  return page.innerHTML;
}

/**
 * Returns the editor's content as HTML for storing. The editor uses one kind of list with marked items; these become
 * ordinary lists.
 */
export function htmlOf(root: HTMLElement): string {
  const page = root.cloneNode(true) as HTMLElement;
  for (const mark of page.querySelectorAll('.ql-ui')) mark.remove();
  for (const link of page.querySelectorAll('a[href]'))
    link.setAttribute('href', withScheme(link.getAttribute('href')!));
  for (const list of page.querySelectorAll('ol')) {
    let part: HTMLElement | undefined;
    for (const item of [...list.children]) {
      const kind = item.getAttribute('data-list') === 'ordered' ? 'ol' : 'ul';
      if (part?.localName !== kind) {
        part = document.createElement(kind);
        list.before(part);
      }
      item.removeAttribute('data-list');
      part.append(item);
    }
    list.remove();
  }
  return page.innerHTML;
}
