/*
 * Runs the real Quill editor in a simulated document, either through the form field components or
 * through `edit`, which builds a page editor on a bare element. Typically a test opens some HTML,
 * acts on the editor as a writer would and compares the HTML that comes out. Several open the
 * result a second time, because a text that changes with each opening would drift whenever it is
 * saved. No translations are loaded, so messages to the writer appear as their keys.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import Quill from 'quill';
import { MatDialog } from '@angular/material/dialog';
import { map } from 'rxjs';
import type { FilesImportDialogData } from '@shared/dialogs/open-dialogs';
import { dialogThatClosesWith } from '@shared/dialogs/testing/open-dialog-ref';
import { htmlOf } from './editor-html';
import { PageTextComponent } from './page-text.component';
import { getQuillPageToolbar } from './page-toolbar';
import { RichTextComponent } from './rich-text.component';

@Component({
  imports: [ReactiveFormsModule, RichTextComponent],
  template: '<app-rich-text placeholder="Text" [formControl]="text" />',
})
class FormComponent {
  readonly text = new FormControl<string | null>('<p>Hola <em>equipo</em></p><ul><li>uno</li></ul>');
}

@Component({
  imports: [PageTextComponent],
  template: '<app-page-text [control]="text" />',
})
class DescriptionComponent {
  readonly text = new FormControl('<p>Hola</p>', { nonNullable: true });
}

const video = '<iframe class="ql-video" src="https://www.youtube.com/embed/1"></iframe>';
const pixel = 'R0lGODlhAQABAIAAAAUEBAAAACwAAAAAAQABAAACAkQBADs=';

describe('the rich-text editor', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
    });
    // Replacing the whole body also removes the toolbar that Quill has put beside the previous
    // test's container.
    document.body.innerHTML = '<section><div id="quill"></div></section>';
    // The spy has no implementation of its own, so real timers still run. It only records their
    // ids, which `afterEach` needs to clear them.
    vi.spyOn(globalThis, 'setInterval');
  });

  // The resize module watches videos with a timer that it never stops. It would outlive the document and fail the run.
  afterEach(() => {
    for (const { value } of vi.mocked(setInterval).mock.results) clearInterval(value);
  });

  // Opens a text in the page editor on `#quill`. The `html` of the result follows later edits, so
  // a test that acts on the editor reads `editor.html` anew, while a destructured `html` stays the
  // text as it was opened.
  async function edit(html?: string) {
    const make = await getQuillPageToolbar(TestBed.inject(Injector));
    return make!('#quill', html);
  }

  it('is a form field whose value is what others can show', async () => {
    const fixture = TestBed.createComponent(FormComponent);
    const { text } = fixture.componentInstance;
    const place = fixture.nativeElement as HTMLElement;
    // The editor loads after the first render. Until it is there, the expectation inside fails and
    // `waitFor` tries again.
    const quill = await vi.waitFor(() => {
      const found = Quill.find(place.querySelector('.ql-container')!);
      expect(found).not.toBeNull();
      return found as Quill;
    });
    // Quill ends each line with a newline, also the last one, so an empty editor holds "\n" and
    // not "".
    expect(quill.getText()).toBe('Hola equipo\nuno\n');
    // The source 'user' makes this count as typing. The component ignores a change from another
    // source.
    quill.insertText(0, '¡', 'user');
    expect(text.value).toBe('<p>¡Hola <em>equipo</em></p><ul><li>uno</li></ul>');
    text.setValue(null);
    expect(quill.getText()).toBe('\n');
    // A letter typed and deleted leaves an empty paragraph in the editor, for which the control
    // has to hold "".
    quill.insertText(0, 'a', 'user');
    quill.deleteText(0, 1, 'user');
    expect(text.value).toBe('');
    text.disable();
    // The disabled state reaches Quill through an effect, so the fixture has to settle first.
    await fixture.whenStable();
    expect(quill.isEnabled()).toBe(false);
  });

  it('makes a form count as changed by a format alone, and not before', async () => {
    // Takes away the element of the setup, so that the container found below can only belong to
    // the component.
    document.body.innerHTML = '';
    const { text } = TestBed.createComponent(DescriptionComponent).componentInstance;
    const quill = await vi.waitFor(() => {
      const found = Quill.find(document.querySelector('.ql-container')!);
      expect(found).not.toBeNull();
      return found as Quill;
    });
    expect([text.value, text.dirty]).toEqual(['<p>Hola</p>', false]);
    // Covers the four letters of "Hola". The text stays the same and only its markup changes.
    quill.formatText(0, 4, 'bold', true, 'user');
    expect([text.value, text.dirty]).toEqual(['<p><strong>Hola</strong></p>', true]);
  });

  it('gives a page back as it was, once, with the look of its pictures', async () => {
    const page =
      '<h2 class="ql-align-center">Club</h2><p><br></p><p>17:00&nbsp;&nbsp; Sub-12</p>' +
      '<ul><li>uno</li><li class="ql-indent-1">dos</li></ul><ol><li>tres</li></ol><hr>' +
      '<ol start="5"><li>cinco</li><li>seis</li></ol>' +
      '<p><a href="/es/games">Partidos</a> ' +
      '<a href="https://example.org" rel="noopener noreferrer" target="_blank">Liga</a></p>' +
      `<p>A<img src="data:image/gif;base64,${pixel}" alt="Foto" width="80" style="float:left;">B</p>`;
    // The input differs from the expected page in two ways: the picture lacks the "data:" of its
    // address, and the blank line is an empty paragraph without a `<br>`. The editor has to
    // complete both.
    const { html } = await edit(page.replace('data:', '').replace('<p><br></p>', '<p></p>'));
    expect(html).toBe(page);
    expect((await edit(html)).html).toBe(page);
    // Both calls of `edit` used the same element, so the toolbar of the first must be gone.
    expect(document.querySelectorAll('.ql-toolbar')).toHaveLength(1);
  });

  it('keeps the numbers of a list with bullets and sub-items in between', async () => {
    // The bullet splits the numbered list into two `<ol>` elements. The `value` attributes let the
    // second go on with 2, give the sub-item its own count from 1, and let the outer list continue
    // with 3 after it.
    const page =
      '<ol><li>uno</li></ol><ul><li>agua</li></ul><ol><li value="2">dos</li>' +
      '<li class="ql-indent-1" value="1">ida</li><li value="3">tres</li></ol>';
    expect((await edit(page)).html).toBe(page);
  });

  it('keeps the first number of a list that is edited, and begins the next list with 1', async () => {
    // The stub is set on the prototype and not taken back here. Each test that moves the cursor
    // sets it anyway, so that it can also run alone.
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const page = '<ol start="5"><li>cinco</li><li>seis</li></ol>';
    const editor = await edit(page);
    // Removes the five letters of "cinco" and the newline after them. "seis" is now the first item
    // and takes over the number 5.
    editor.quill.deleteText(0, 6, 'user');
    expect(editor.html).toBe('<ol start="5"><li>seis</li></ol>');
    // Turning the list off and on again makes a new list, which counts from 1 and so needs no
    // `start`.
    for (const list of [false, 'ordered']) editor.quill.formatLine(0, 1, 'list', list, 'user');
    expect(editor.html).toBe('<ol><li>seis</li></ol>');
    // Quill's history joins changes that follow each other quickly, so one undo takes back the
    // deletion and both formats.
    editor.quill.history.undo();
    expect(editor.html).toBe(page);
  });

  // Each case gives a stored table and the cells the editor has to hold for it, row by row. A cell
  // holds one line of text, so paragraphs and list items become parts separated by `<br>`, and a
  // list that starts with 3 gives "3. E". Merged cells are split: an A across two rows and two
  // columns leaves three empty cells beside and below it, which keeps B, C and the last row in
  // their columns.
  it.each([
    [
      'from a word processor',
      '<table>\n<tr>\n<td><p>Lunes</p></td>\n<td><p>Martes</p></td>\n</tr>\n' +
        '<tr><td>\n<p>Sub-12\n17:00</p>\n<p><br></p><p>Sub-14 18:30<br></p></td><td></td></tr></table>',
      [
        ['Lunes', 'Martes'],
        ['Sub-12 17:00<br><br>Sub-14 18:30', '<br>'],
      ],
    ],
    [
      'with headings, lists and rules',
      '<table><thead><tr><th>Lunes</th><th>Martes</th></tr></thead><tr><td>Pista<ul><li>A</li><li><p>B</p></li></ul></td><td>C<hr>D<ol start="3"><li>E</li></ol></td></tr></table>',
      [
        ['<strong>Lunes</strong>', '<strong>Martes</strong>'],
        ['Pista<br>• A<br>• B', 'C<br>D<br>3. E'],
      ],
    ],
    [
      'with merged cells',
      '<table><tr><td rowspan="2" colspan="2">A</td><td>B</td></tr><tr><td>C</td></tr><tr><td>D</td><td>E</td><td>F</td></tr></table>',
      [
        ['A', '<br>', 'B'],
        ['<br>', '<br>', 'C'],
        ['D', 'E', 'F'],
      ],
    ],
    [
      'with a video and a table in a cell',
      `<table><tr><td>A</td><td>B${video}</td></tr><tr><td><table><tr><td>1</td><td>2</td></tr><tr><td>3</td></tr></table></td><td>C</td></tr></table>`,
      [
        ['A', 'B'],
        ['1 2 <br>3', 'C'],
      ],
    ],
  ])('keeps the columns of a table %s', async (_, table, cells) => {
    // With a paragraph below it, the table does not end the text, so the editor has no need to add
    // a line there.
    const editor = await edit(`${table}<p>Fin</p>`);
    // Reads the cells from the live editor. The class that marks a break within a cell is cut out,
    // so that the expected rows can show a plain `<br>`.
    const held = () =>
      [...editor.quill.root.querySelectorAll('tr')].map((row) =>
        [...row.cells].map((cell) => cell.innerHTML.replaceAll(' class="ql-cell-break"', '')),
      );
    expect(held()).toEqual(cells);
    // Inserts before the final newline, so the last line becomes "Fin." and the HTML compared
    // below is that of an edited text.
    editor.quill.insertText(editor.quill.getLength() - 1, '.');
    const again = await edit(editor.html);
    expect(again.html).toBe(editor.html);
    // The HTML that is handed out has the break without the editor's class.
    expect(again.html).toContain(cells[1][0]);
    // Only the table with `rowspan` and `colspan` may lead to the message that cells were split.
    const isMerged = table.includes('span');
    await vi.waitFor(() =>
      expect(editor.quill.container.textContent?.includes('global.editor.cells_split')).toBe(isMerged),
    );
  });

  it.each([
    ['table', '<table><tbody><tr><td>A</td></tr></tbody></table>'],
    ['rule', '<p>A</p><hr>'],
    ['video', `<p>A</p>${video}`],
  ])('leaves a line to write on below a %s that ends the text', async (_, text) => {
    const { html } = await edit(text);
    expect(html).toMatch(/(<\/table>|<hr>|<\/iframe>)<p><br><\/p>$/);
    // The line added on the first opening must not be joined by another on the second.
    expect((await edit(html)).html).toBe(html);
  });

  it('keeps two tables apart that follow each other', async () => {
    const [first, second] = ['A', 'B'].map((cell) => `<table><tbody><tr><td>${cell}</td></tr></tbody></table>`);
    const { html } = await edit(`${first}${second}<p>Fin</p>`);
    // The empty paragraph is added between the tables to separate them, and opening the result
    // must not add one more.
    expect(html).toBe(`${first}<p><br></p>${second}<p>Fin</p>`);
    expect((await edit(html)).html).toBe(html);
  });

  it('starts a pasted table on a line of its own', async () => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<h2>Horario:</h2><p>Fin</p>');
    const table = '<table><tbody><tr><td>A</td><td>B</td></tr></tbody></table>';
    const paste = (index: number) => {
      editor.quill.setSelection(index);
      editor.quill.clipboard.onPaste({ index, length: 0 }, { html: table });
    };
    // "Horario:" has eight characters, so 8 is the end of the heading. The heading's newline makes
    // 9, and the cells A and B with a newline each make 13, the position right below the table
    // that the second paste uses.
    paste(8);
    expect(editor.html).toContain(`<h2>Horario:</h2>${table}`);
    // The cursor now stands below the first table.
    paste(13);
    expect(editor.quill.root.querySelectorAll('table')).toHaveLength(2);
  });

  it('leaves a cell in its row when a list or a heading is chosen', async () => {
    const page = '<table><tbody><tr><td>A</td><td>B</td></tr></tbody></table><p>Fin</p>';
    const editor = await edit(page);
    // To Quill a table cell is a kind of line, just like a list item or a heading. A cell that
    // took on one of these formats would stop being a cell and leave its row.
    for (const [name, value] of Object.entries({ list: 'bullet', header: 2, blockquote: true }))
      editor.quill.formatLine(0, 1, name, value, 'user');
    expect(editor.html).toBe(page);
  });

  // Each case gives the key, its effect, the start and length of the selection, and the expected
  // HTML. The text reads "A\nB\nC\nFin\n": 1 is the end of A, 0 with length 3 covers A and B,
  // length 6 covers the whole table, and 6 is the start of "Fin".
  it.each([
    ['Enter', 'breaks the line within a cell', 1, 0, /<td>A<br><br><\/td><td>B<\/td>/],
    ['Delete', 'empties cells that are selected together', 0, 3, /<td><br><\/td><td><br><\/td><td>C<\/td>/],
    ['Delete', 'removes a table that is selected with the line below', 0, 6, /^<p>Fin<\/p>$/],
    ['Backspace', 'joins no text with the cell before it', 6, 0, /<td>C<\/td>.*<p>Fin<\/p>/],
  ])('%s %s', async (key, _does, index, length, expected) => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<table><tr><td>A</td><td>B</td><td>C</td></tr></table><p>Fin</p>');
    editor.quill.setSelection(index, length);
    // The simulated document does no editing of its own on a key, so a change can only come from
    // the editor's key bindings.
    editor.quill.root.dispatchEvent(new KeyboardEvent('keydown', { key }));
    expect(editor.html).toMatch(expected);
  });

  it('keeps the line that a triple click has selected apart from the next one', async () => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const { quill } = await edit('<h2>Acta</h2><p>Fin</p>');
    quill.setSelection(0, 5);
    // The third click of a triple click. Browsers then select up to the start of the next line,
    // here "Acta" and its newline, which makes the length 5. Without the newline it is 4, and a
    // format or deletion stays within the heading.
    quill.root.dispatchEvent(new MouseEvent('click', { detail: 3 }));
    expect(quill.getSelection()).toEqual({ index: 0, length: 4 });
  });

  it('clears the formats, and leaves pictures and tables', async () => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const picture = `<img src="data:image/gif;base64,${pixel}" alt="Foto" width="80">`;
    const page = (text: string) =>
      `<p>${picture}</p><table><tbody><tr><td>${text}<br>B</td><td>C</td></tr></tbody></table>`;
    const { quill } = await edit(`${page('<strong style="color: red;">A</strong>')}<h2>Fin</h2>`);
    quill.setSelection(0, quill.getLength());
    document.querySelector<HTMLElement>('.ql-clean')!.click();
    // The bold, the colour and the heading are gone. The picture keeps its width, and the cells
    // and the break between A and B stay.
    expect(htmlOf(quill.root)).toBe(`${page('A')}<p>Fin</p>`);
  });

  it('does not undo the opening of a text', async () => {
    const { quill } = await edit('<p>Hola</p>');
    quill.insertText(4, '.', 'user');
    // The first undo takes back the dot. The second must find nothing left, or it would empty the
    // editor.
    quill.history.undo();
    quill.history.undo();
    expect(quill.getText()).toBe('Hola\n');
  });

  it('keeps in a cell what is pasted there', async () => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<table><tr><td>A</td><td>B</td></tr></table><p>Fin</p>');
    const { clipboard } = editor.quill;
    // The first cell grows from "A" to "A12", then to "34A12" and at last to "5 634A12". Breaks
    // within a cell add nothing to its text content, and the cells of the pasted table are joined
    // with a space.
    clipboard.onPaste({ index: 1, length: 0 }, { text: '1\n2' });
    clipboard.onPaste({ index: 0, length: 0 }, { html: '<p>3</p><p>4</p>' });
    clipboard.onPaste({ index: 0, length: 0 }, { html: '<table><tr><td>5</td><td>6</td></tr></table>' });
    expect(
      [...editor.quill.root.querySelectorAll('td')].map(({ innerText, textContent }) => innerText ?? textContent),
    ).toEqual(['5 634A12', 'B']);
  });

  // A text or a list replaces what both cells held and goes into the first, leaving the second
  // empty. A picture is put before A and replaces nothing.
  it.each<[string, (editor: Quill, cells: { index: number; length: number }) => void, RegExp]>([
    ['a text', ({ clipboard }, cells) => clipboard.onPaste(cells, { text: '1' }), /<td>1<\/td><td><br><\/td>/],
    [
      'a list',
      ({ clipboard }, cells) => clipboard.onPaste(cells, { html: '<ol><li>A</li><li>B</li></ol>' }),
      /<td>1. A<br>2. B<\/td><td><br><\/td>/,
    ],
    [
      'a picture',
      ({ uploader }, cells) => uploader.upload(cells, [new File(['a'], 'a.png', { type: 'image/png' })]),
      /<td><img [^>]*>A<\/td><td>B<\/td>/,
    ],
  ])('keeps the selected cells over which %s is pasted', async (_, paste, cells) => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<table><tr><td>A</td><td>B</td><td>C</td></tr></table><p>Fin</p>');
    // The range covers A, the newline that ends its cell, and B. Deleting that newline would merge
    // the two cells.
    paste(editor.quill, { index: 0, length: 3 });
    await vi.waitFor(() => expect(editor.html).toMatch(cells));
    expect(editor.html).toContain('<td>C</td></tr>');
  });

  it('says that it takes no picture that only the writer has', async () => {
    const editor = await edit();
    const pasted = '<p>Acta<img src="file:///C:/Temp/image001.png"></p>';
    editor.quill.setContents(editor.quill.clipboard.convert({ html: pasted }));
    expect(editor.quill.root.querySelector('img')).toBeNull();
    expect(editor.html).toBe('<p>Acta</p>');
    await vi.waitFor(() => expect(editor.quill.container.textContent).toContain('global.editor.pictures_left_out'));
  });

  it('says that it takes no video that visitors would not see', async () => {
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<p>Final</p>');
    // Works the toolbar as a writer does: the button opens a tooltip, which takes the address and
    // a click to confirm it.
    const add = (address: string) => {
      document.querySelector<HTMLElement>('.ql-video')!.click();
      document.querySelector<HTMLInputElement>('.ql-tooltip input')!.value = address;
      document.querySelector<HTMLElement>('.ql-tooltip .ql-action')!.click();
    };
    add('https://videos.example/1');
    expect(editor.html).toBe('<p>Final</p>');
    await vi.waitFor(() => expect(editor.quill.container.textContent).toContain('global.editor.video_not_shown'));
    // The short address has to become the one for embedding, with https. A video that is accepted
    // also takes the earlier message away.
    add('http://youtu.be/1');
    expect(editor.html).toContain('src="https://www.youtube.com/embed/1');
    expect(editor.html).toContain('<p>Final</p>');
    await vi.waitFor(() => expect(editor.quill.container.textContent).not.toContain('global.editor.video_not_shown'));
  });

  it('takes no larger picture from the clipboard than from the toolbar', async () => {
    const { quill } = await edit('<p>Acta</p>');
    // Set after the text has been opened, so that only insertions by the uploads are counted.
    const insert = vi.spyOn(quill, 'updateContents');
    const pictures = [2_000_000, 3].map((size) => new File([new Uint8Array(size)], 'a.png', { type: 'image/png' }));
    quill.uploader.upload({ index: 0, length: 0 }, pictures.slice(0, 1));
    await vi.waitFor(() => expect(quill.container.textContent).toContain('size_error'));
    quill.uploader.upload({ index: 0, length: 0 }, pictures.slice(1));
    await vi.waitFor(() => expect(quill.root.querySelectorAll('img')).toHaveLength(1));
    // The large file must not have been inserted, not even for a moment: the single call belongs
    // to the file of three bytes.
    expect(insert).toHaveBeenCalledOnce();
  });

  it('lets nothing of a stored page run', async () => {
    const { html } = await edit(
      '<p onclick="x()">a<a href="javascript:x()">b</a><img src="x" onerror="x()"></p><script>x()</script>',
    );
    // Without this, an empty result would pass the check below.
    expect(html).toContain('a');
    expect(html).not.toMatch(/onclick|onerror|javascript|script|x\(\)/);
  });

  it('keeps pictures and videos within the text, whoever has written it', async () => {
    const { quill } = await edit();
    // With `position` and `inset` an element could be laid over the whole page. Only the width is
    // a look that a writer may give.
    const look = 'style="position: fixed; inset: 0; width: 100%"';
    const frames = ['https://www.youtube.com/embed/1', 'https://sign-in.example/'].map(
      (source) => `<iframe class="ql-video" src="${source}" ${look}></iframe>`,
    );
    const html = `<p><img class="cdk-overlay-backdrop" src="/a.png" ${look}></p>${frames.join('')}`;
    quill.setContents(quill.clipboard.convert({ html }));
    const shown = [...quill.root.querySelectorAll('img, iframe')].map((embed) =>
      ['src', 'class', 'style'].map((name) => embed.getAttribute(name)),
    );
    // The picture loses its class, the video keeps the one that Quill needs, and the frame with
    // the other address is dropped altogether.
    expect(shown).toEqual([
      ['/a.png', null, 'width:100%;'],
      ['https://www.youtube.com/embed/1', 'ql-video', 'width:100%;'],
    ]);
  });

  it('stores a chosen file, and links to it where the person was writing', async () => {
    const file = {
      base64: 'data:application/pdf;base64,AA==',
      name: 'normas.pdf',
      extension: 'pdf',
    };
    // The dialog closes once it has sent the file.
    vi.spyOn(TestBed.inject(MatDialog), 'open').mockImplementation((_dialog, config) => {
      // Runs the `send` that the editor itself has passed to the dialog, so the request awaited
      // below is the editor's own.
      const { send } = config!.data as FilesImportDialogData;
      return dialogThatClosesWith(send!(file, () => undefined).pipe(map(() => file)));
    });
    // The editor scrolls to the cursor, which needs layout that jsdom does not provide.
    Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect();
    const editor = await edit('<p>Lee las  normas</p>');
    // "Lee las " has eight characters, so the cursor stands between the two spaces.
    editor.quill.setSelection(8);
    document.querySelector<HTMLElement>('.ql-file')!.click();
    const http = TestBed.inject(HttpTestingController);
    // `expectOne` throws as long as the request has not been sent, which makes `waitFor` ask
    // again.
    const request = await vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/word/files')));
    expect(request.request.body).toEqual({ file: 'data:application/pdf;base64,AA==' });
    // The link is built from this reply: `id` ends its path and `metadata` becomes its query.
    request.flush({ id: '5', metadata: 'application/pdf' });
    await vi.waitFor(() => expect(editor.quill.getText()).toContain('normas.pdf'));
    expect(editor.html).toMatch(
      /^<p>Lee las <a href="[^"]*\/word\/files\/5\?metadata=application\/pdf"[^>]*>normas.pdf/,
    );
  });
});
