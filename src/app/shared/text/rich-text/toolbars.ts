import type Quill from 'quill';
import type { QuillOptions, Range } from 'quill';
import type { Context } from 'quill/modules/keyboard';

const text = ['bold', 'italic', 'underline', 'blockquote'];
const lists = [{ list: 'ordered' }, { list: 'bullet' }];

/** The editor would make a cell of each line, so it gets a line break within a cell as an object, like a picture. */
export const cellBreak = 'cell-break';

/** Joins no text with the cell beside it. An empty line may go, unless the table would then end the text. */
const besideTable = (key: 'Backspace' | 'Delete') => ({
  key,
  collapsed: true,
  format: { table: false },
  handler(_range: Range, { line, offset, empty }: Context): boolean {
    const isEdge = key === 'Backspace' ? offset === 0 : offset === line.length() - 1;
    const neighbour = isEdge && (key === 'Backspace' ? line.prev : line.next);
    return !neighbour || neighbour.statics.blotName !== 'table-container' || (empty && !!line.next);
  },
});

/** Breaks the line within a cell. A break that ends a cell does not show, so it gets another one below it. */
function breakCell(this: { quill: Quill }, { index, length }: Range, { line, offset }: Context): void {
  if (length) return;
  const isAtEnd = offset === line.length() - 1;
  this.quill.insertEmbed(index, cellBreak, true, 'user');
  if (isAtEnd) this.quill.insertEmbed(index, cellBreak, true, 'user');
  this.quill.setSelection(index + 1, 'silent');
}

export const keyboard = {
  bindings: {
    // Tab leaves the editor, as it leaves every field. Lists are indented with the toolbar.
    ...{ indent: null, outdent: null, tab: null, 'remove tab': null, 'table tab': null },
    // The browser itself moves from line to line, also within a cell.
    ...{ 'table up': null, 'table down': null },
    'table enter': { key: 'Enter', shiftKey: null, format: ['table'], handler: breakCell },
    'after table': besideTable('Backspace'),
    'before table': besideTable('Delete'),
  },
};

const ofText = [
  'background',
  'bold',
  'code',
  'color',
  'font',
  'italic',
  'link',
  'script',
  'size',
  'strike',
  'underline',
];
const ofLines = ['align', 'blockquote', 'code-block', 'direction', 'header', 'indent', 'list'];
const without = (formats: string[]) => Object.fromEntries(formats.map((name) => [name, false]));

/** Clears formats. The editor's own handler also removes the pictures, and takes the cells out of their table. */
export function clean(this: { quill: Quill }): void {
  const { quill } = this;
  const { index, length } = quill.getSelection(true);
  if (length) {
    quill.formatText(index, length, without(ofText), 'user');
    quill.formatLine(index, length, without(ofLines), 'user');
    return;
  }
  // What is typed next.
  const formats = quill.getFormat();
  for (const name of ofText) if (name in formats) quill.format(name, false, 'user');
}

const withToolbar = (...container: unknown[]): QuillOptions => ({
  theme: 'snow',
  modules: { keyboard, toolbar: { container, handlers: { clean } } },
});

/** For the texts of publications. */
export const getQuillPublicationsToolbar = () => withToolbar(text, lists, ['link', 'clean']);

/** For notes on injuries and treatments. */
export const getQuillInjuriesToolbar = () => withToolbar(text, lists);

/** For pages of the club's site. */
export const pageToolbar = [
  [{ header: [1, 2, 3, 4, 5, 6, false] }],
  text,
  [{ script: 'sub' }, { script: 'super' }],
  [{ color: [] }, { background: [] }],
  [{ align: [] }, { indent: '-1' }, { indent: '+1' }],
  lists,
  ['link', 'clean'],
  ['image', 'video', 'file'],
];
