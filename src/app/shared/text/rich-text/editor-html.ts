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
 * The editor counts the items of each depth by themselves, and goes on after a bullet. An item that a browser would
 * number otherwise gets its number.
 */
function keepNumbers(list: Element): void {
  const numbers: number[] = [];
  let latest = 0;
  for (const item of [...list.children]) {
    const depth = Number(/ql-indent-(\d)/.exec(item.className)?.[1] ?? 0);
    // The items below start anew.
    numbers.length = depth + 1;
    if (item.getAttribute('data-list') !== 'ordered') {
      latest = 0;
      continue;
    }
    const number = (numbers[depth] ?? 0) + 1;
    if (number !== latest + 1) item.setAttribute('value', String(number));
    numbers[depth] = latest = number;
  }
}

/**
 * Returns the editor's content as HTML for storing. The editor uses one kind of list with marked items; these become
 * ordinary lists.
 */
export function htmlOf(root: HTMLElement): string {
  const page = root.cloneNode(true) as HTMLElement;
  for (const mark of page.querySelectorAll('.ql-ui')) mark.remove();
  // A word processor pastes pictures as addresses on the writer's own disk, in whose place the editor puts this one.
  for (const picture of page.querySelectorAll('img[src="//:0"]')) picture.remove();
  for (const link of page.querySelectorAll('a[href]'))
    link.setAttribute('href', withScheme(link.getAttribute('href')!));
  for (const list of page.querySelectorAll('ol')) {
    keepNumbers(list);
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
