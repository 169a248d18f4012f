import { withScheme } from '@core/addresses';
import { cleanHtml } from '../clean-html';

/** Sanitises a stored page before it is loaded into the editor. */
export function cleanPage(html: string): string {
  const page = new DOMParser().parseFromString(cleanHtml(html), 'text/html').body;
  for (const paragraph of page.querySelectorAll('p:empty')) paragraph.innerHTML = '<br>';
  // The editor knows plain cells only, and would merge a row of headings into one cell.
  for (const heading of page.querySelectorAll('th'))
    heading.outerHTML = `<td><strong>${heading.innerHTML}</strong></td>`;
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
