/*
 * Checks which fields `conditionBody()` sends for new, kept, replaced and removed content, and
 * which typed texts `webLink()` rejects.
 */
import { conditionBody, conditionRow, documentOf, webLink } from './condition';

const texts = { description: 'Acepto', visibility: true };
/**
 * The file id decides what `title` means: with null it becomes the link, with "9" the name of the
 * document.
 */
const stored = (title: string, fileId: string | null) =>
  conditionRow({ ...texts, id: '1', inUse: false, title, fileId });
const [withLink, withDocument] = [stored('https://club.example/a', null), stored('normas.pdf', '9')];
const picked = { file: 'data:application/pdf;base64,AA==', filename: 'nuevas.pdf' };
const removed = { file: null, filename: null };
const empty = { file: '', filename: '' };

describe('conditions', () => {
  it.each([
    ['a new link', undefined, 'www.club.example', undefined, { title: 'https://www.club.example' }],
    ['a new text alone', undefined, '', undefined, empty],
    ['an unchanged document', withDocument, '', undefined, {}],
    ['a replaced document', withDocument, '', picked, picked],
    ['a removed document', withDocument, '', removed, removed],
    [
      'a link in place of a document',
      withDocument,
      'https://b.example',
      removed,
      { title: 'https://b.example', ...removed },
    ],
    ['an emptied link', withLink, '', undefined, empty],
  ])('sends %s', (_name, row, link, document, expected) => {
    // Without a document of its own, a case uses the stored one, like an untouched form. For the
    // unchanged document "9" equals "9", so just the texts are sent; the strict comparison would
    // also notice keys set to undefined.
    expect(conditionBody({ ...texts, link, document: document ?? documentOf(row) }, row)).toStrictEqual({
      ...texts,
      ...expected,
    });
  });

  it.each([
    'javascript:alert(1)',
    ' JaVaScRiPt:alert(1)//https://a.example',
    'data:text/html,x',
    'a@b.example',
    'https://',
    'normas',
  ])('does not take %s for a link', (typed) => expect(webLink(typed)).toBeNull());
});
