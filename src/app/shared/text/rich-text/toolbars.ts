import type { QuillOptions } from 'quill';

const text = ['bold', 'italic', 'underline', 'blockquote'];
const lists = [{ list: 'ordered' }, { list: 'bullet' }];

/** Tab leaves the editor, as it leaves every field. Lists are indented with the toolbar. */
export const keyboard = {
  bindings: { indent: null, outdent: null, tab: null, 'remove tab': null, 'table tab': null },
};

const withToolbar = (...toolbar: unknown[]): QuillOptions => ({ theme: 'snow', modules: { keyboard, toolbar } });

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
