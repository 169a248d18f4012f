import { withScheme } from '@core/addresses';
import { cleanHtml } from '../clean-html';

/** Sanitises a stored page before it is loaded into the editor. */
export function cleanPage(html: string): string {
  const page = new DOMParser().parseFromString(cleanHtml(html), 'text/html').body;
  for (const paragraph of page.querySelectorAll('p:empty')) paragraph.innerHTML = '<br>';
  return page.innerHTML;
}

const blocks =
  'address,article,blockquote,dd,div,dl,dt,h1,h2,h3,h4,h5,h6,hr,li,ol,p,pre,section,table,tbody,td,tfoot,thead,tr,ul';
const leadingBlanks = /^[^\S\u00a0]+/;

/** Fits a text to the editor, in whose tables a cell is a single block of text, and neither a heading nor merged. */
export function fitTables(text: HTMLElement): void {
  // Word processors add an invisible row where cells are merged.
  for (const row of text.querySelectorAll('tr[height="0"]')) if (!row.textContent.trim()) row.remove();
  for (const heading of text.querySelectorAll('th')) {
    heading.innerHTML = `<strong>${heading.innerHTML}</strong>`;
    heading.outerHTML = heading.outerHTML.replace(/^<th/, '<td').replace(/th>$/, 'td>');
  }
  for (const table of text.querySelectorAll('table')) {
    if (table.parentElement?.closest('td')) continue;
    table.before(...table.querySelectorAll('iframe'));
    splitCells(table);
    for (const row of table.rows) [...row.cells].forEach(joinLines);
    // The editor makes one table of two without a line between them.
    if (table.nextElementSibling?.localName === 'table') table.insertAdjacentHTML('afterend', '<p><br></p>');
  }
}

/** Puts empty cells in the place of merged ones, so that all others stay in their columns. */
function splitCells({ rows }: HTMLTableElement): void {
  /** How many of the next rows a cell of each column still covers. */
  const covered: number[] = [];
  for (const row of rows) {
    for (let column = 0; column < row.cells.length || covered[column] > 0; column++) {
      if (covered[column] > 0) {
        covered[column]--;
        row.insertCell(column);
        continue;
      }
      const { colSpan, rowSpan } = row.cells[column];
      for (let next = 1; next < colSpan; next++) row.insertCell(column + next).rowSpan = rowSpan;
      covered[column] = rowSpan - 1;
    }
  }
}

/** Ends each block of a cell with a line break instead. */
function joinLines(cell: HTMLElement): void {
  for (const item of cell.querySelectorAll('li')) {
    const list = item.parentElement as HTMLOListElement;
    const mark = list.localName === 'ol' ? `${list.start + [...list.children].indexOf(item)}.` : '•';
    (item.querySelector(':scope > :is(p, div):first-child') ?? item).prepend(`${mark} `);
  }
  for (const inner of cell.querySelectorAll('td')) inner.replaceWith(...inner.childNodes, ' ');
  const edges = new Set<Node>();
  for (const block of cell.querySelectorAll<HTMLElement>(blocks)) {
    cell.style.textAlign ||= block.style.textAlign;
    const around = [document.createElement('br'), document.createElement('br')];
    around.forEach((edge) => edges.add(edge));
    block.replaceWith(around[0], ...block.childNodes, around[1]);
  }
  const nodes: ChildNode[] = [];
  const walker = document.createTreeWalker(cell);
  while (walker.nextNode()) nodes.push(walker.currentNode as ChildNode);
  let isAtStart = true;
  let breaks: ChildNode[] = [];
  for (const node of nodes) {
    if (node.nodeName === 'BR') {
      if (isAtStart && edges.has(node)) node.remove();
      else breaks.push(node);
      isAtStart = true;
    } else if (node instanceof Text && isAtStart) {
      node.data = node.data.replace(leadingBlanks, '');
    }
    if (node instanceof Text ? node.data : node.nodeName === 'IMG') [isAtStart, breaks] = [false, []];
  }
  for (const last of breaks) last.remove();
}

/**
 * The editor counts the items of each depth by themselves, and goes on after a bullet. An item that a browser would
 * number otherwise gets its number.
 */
function keepNumbers(list: Element): void {
  let latest = Number(list.firstElementChild?.getAttribute('start') ?? 1) - 1;
  const numbers = [latest];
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

/** The addresses that the stored text of each editor opens in the reader's tab. The editor gives all links a new one. */
const openedHere = new WeakMap<HTMLElement, Set<string | null>>();

export function keepTabs(root: HTMLElement, html: string): void {
  const links = new DOMParser().parseFromString(html, 'text/html').querySelectorAll('a:not([target=_blank])');
  openedHere.set(root, new Set([...links].map((link) => link.getAttribute('href'))));
}

/**
 * Returns the editor's content as HTML for storing. The editor uses one kind of list with marked items; these become
 * ordinary lists.
 */
export function htmlOf(root: HTMLElement): string {
  const page = root.cloneNode(true) as HTMLElement;
  for (const mark of page.querySelectorAll('.ql-ui')) mark.remove();
  for (const end of page.querySelectorAll('br')) end.removeAttribute('class');
  for (const cell of page.querySelectorAll('td')) cell.removeAttribute('data-row');
  // A word processor pastes pictures as addresses on the writer's own disk, in whose place the editor puts this one.
  for (const picture of page.querySelectorAll('img[src="//:0"]')) picture.remove();
  for (const link of page.querySelectorAll('a[href]')) {
    const address = link.getAttribute('href')!;
    link.setAttribute('href', withScheme(address));
    if (openedHere.get(root)?.has(address)) for (const name of ['rel', 'target']) link.removeAttribute(name);
  }
  for (const list of page.querySelectorAll('ol')) {
    keepNumbers(list);
    let part: HTMLElement | undefined;
    for (const item of [...list.children]) {
      const kind = item.getAttribute('data-list') === 'ordered' ? 'ol' : 'ul';
      if (part?.localName !== kind) {
        const start = !part && kind === 'ol' && item.getAttribute('start');
        part = document.createElement(kind);
        if (start) part.setAttribute('start', start);
        list.before(part);
      }
      for (const name of ['data-list', 'start', 'style']) item.removeAttribute(name);
      part.append(item);
    }
    list.remove();
  }
  // Several blanks would otherwise become one when the text is opened again.
  return page.innerHTML.replace(/ (?= )(?![^<]*>)/g, '&nbsp;');
}
