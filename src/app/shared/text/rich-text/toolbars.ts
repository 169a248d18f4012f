import type Quill from 'quill';
import type { QuillOptions } from 'quill';

const text = ['bold', 'italic', 'underline', 'blockquote'];
const lists = [{ list: 'ordered' }, { list: 'bullet' }];

/** Tab leaves the editor, as it leaves every field. Lists are indented with the toolbar. */
export const keyboard = {
  bindings: { indent: null, outdent: null, tab: null, 'remove tab': null, 'table tab': null },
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
