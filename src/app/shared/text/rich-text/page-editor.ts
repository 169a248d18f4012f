import { DestroyRef } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type Quill from 'quill';
import type { QuillOptions } from 'quill';
import { tap } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { addressOf } from '@communications/rest';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { isBlankHtml } from '../blank-html';
import { cleanPage, htmlOf } from './editor-html';
import { loadQuill, localize, maxPictureSize, showHtml, tellLosses } from './load-quill';
import { clean, keyboard, pageToolbar } from './toolbars';

export interface PageEditor {
  readonly quill: Quill;
  /** The current content, ready to be stored, or "" when it shows nothing. */
  readonly html: string;
}

/** Turns the element that a selector names into an editor, with a page's stored content in it. */
export type PageEditorFactory = (selector: string, html?: string | null) => PageEditor;

export async function pageEditorFactory(injector: Injector): Promise<PageEditorFactory> {
  const Editor = await loadQuill();
  return (selector, html) => {
    const place = freshPlace(selector);
    const options: QuillOptions = {
      theme: 'snow',
      bounds: place,
      modules: {
        keyboard,
        imageResize: {
          locale: { floatLeft: '←', center: '↔', floatRight: '→', restore: '↺', altTip: '', inputTip: '' },
        },
        toolbar: {
          container: pageToolbar,
          handlers: { clean, image: () => addImage(quill, injector), file: () => addFile(quill, injector) },
        },
      },
    };
    const quill: Quill = scopeDocumentListeners(injector.get(DestroyRef), () => new Editor(place, options));
    localize(quill, injector, injector.get(TranslateService).instant('global.common.description'));
    tellLosses(quill, injector);
    showHtml(quill, cleanPage(html ?? ''));
    return {
      quill,
      get html() {
        const html = htmlOf(quill.root);
        return isBlankHtml(html) ? '' : html;
      },
    };
  };
}

/**
 * Removes the listeners that `create` adds to the document once the screen is destroyed. The image resize module offers
 * no way to remove its own, which would keep the editor and the whole screen around it in memory.
 */
function scopeDocumentListeners<T>(destroyRef: DestroyRef, create: () => T): T {
  document.addEventListener = (...listener: Parameters<EventTarget['addEventListener']>) => {
    EventTarget.prototype.addEventListener.apply(document, listener);
    destroyRef.onDestroy(() => EventTarget.prototype.removeEventListener.apply(document, listener));
  };
  try {
    return create();
  } finally {
    Reflect.deleteProperty(document, 'addEventListener');
  }
}

/** Replaces the element with a new one, removing any previous editor and its toolbar. */
function freshPlace(selector: string): HTMLElement {
  const former = document.querySelector(selector);
  if (!former) throw new Error(`There is no ${selector} to write in`);
  if (former.previousElementSibling?.matches('.ql-toolbar')) former.previousElementSibling.remove();
  const place = document.createElement('div');
  place.id = former.id;
  former.replaceWith(place);
  return place;
}

async function addImage(quill: Quill, injector: Injector): Promise<void> {
  const { index } = quill.getSelection(true);
  const file = await openFilesImportDialog(injector, {
    fileTypes: ['jpg', 'jpeg', 'png'],
    maxSize: maxPictureSize,
    title: 'module.shared.files_import.select_image_size_message',
  });
  if (file) quill.insertEmbed(index, 'image', file.base64, 'user');
  quill.setSelection(file ? index + 1 : index);
}

/** Uploads a file to the club's storage and inserts a link to it into the text. */
async function addFile(quill: Quill, injector: Injector): Promise<void> {
  const { index } = quill.getSelection(true);
  let link = '';
  const file = await openFilesImportDialog(injector, {
    fileTypes: ['jpg', 'jpeg', 'png', 'pdf'],
    title: 'module.shared.files_import.select_file_message',
    send: ({ base64 }, progress) =>
      injector
        .get(ApiClubsService)
        .uploadFileWordpress(base64, progress)
        .pipe(tap(({ id, metadata }) => (link = addressOf(`/word/files/${id}?metadata=${metadata}`)))),
  });
  if (file) quill.insertText(index, file.name, 'link', link, 'user');
  quill.setSelection(index + (file?.name.length ?? 0));
}
