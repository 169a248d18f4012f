/*
 * Opens the import dialog over an empty page, puts files into its input, presses its buttons
 * through Material harnesses and compares what the dialog's promise resolves with. The helpers
 * share the loader that beforeEach renews, and picking a file waits for an open dialog. Texts are
 * matched by translation key, since no translations are loaded. The table at the end calls
 * isAllowed directly and needs no dialog.
 */
import type { HarnessLoader } from '@angular/cdk/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { Component, getDebugNode, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import type { ImageCutterComponent } from '@shared/images/image-cropper/image-cutter.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { isAllowed } from './file-types';
import { FilesImportDialogComponent } from './files-import-dialog.component';
import type { FilesImportDialogData } from '../open-dialogs';

@Component({ template: '' })
class PageComponent {}

const square = 'data:image/jpeg;base64,c3F1YXJl';

describe('FilesImportDialogComponent', () => {
  let loader: HarnessLoader;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    // The dialog is rendered in an overlay outside the page component, so the loader must start at
    // the document root; the component merely supplies the fixture that the harnesses need.
    loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
  });

  const open = (data: FilesImportDialogData) => openDialog(TestBed.inject(Injector), FilesImportDialogComponent, data);
  const shown = async () => (await loader.getHarness(MatDialogHarness)).getText();
  const button = (text: string) => loader.getHarness(MatButtonHarness.with({ text }));
  const canAccept = async () => !(await (await button('global.button.accept')).isDisabled());

  // Imitates a choice in the browser's file picker, which a test cannot operate. It returns once
  // the change event is dispatched, while the component may still be reading the file.
  async function pick(...parts: ConstructorParameters<typeof File>) {
    await loader.getHarness(MatDialogHarness);
    const field = document.querySelector<HTMLInputElement>('#upload-input-dialog')!;
    // The input's built-in files property does not accept a plain array, so a property on the
    // element itself hides it. It is configurable because a later pick on the same element defines
    // it again.
    Object.defineProperty(field, 'files', { value: [new File(...parts)], configurable: true });
    field.dispatchEvent(new Event('change'));
  }

  async function choose(...parts: ConstructorParameters<typeof File>) {
    await pick(...parts);
    // Reading the file is asynchronous, and the harness does not wait for it.
    await vi.waitFor(async () => expect((await canAccept()) || (await shown()).includes('_error')).toBe(true));
  }

  it('takes a file just below the limit, and the same one again after refusing another', async () => {
    const result = open({ fileTypes: ['application/pdf'], maxSize: 5 });
    expect(await canAccept()).toBe(false);
    // The limit itself is refused: 5 bytes are not below a maxSize of 5, while the 4 bytes picked
    // later pass.
    await choose(['12345'], 'a.pdf', { type: 'application/pdf' });
    expect(await shown()).toContain('module.shared.files_import.size_error');
    await choose(['1234'], 'a.txt', { type: 'text/plain' });
    expect(await shown()).toContain('module.shared.files_import.type_error');
    expect(await canAccept()).toBe(false);
    await choose(['1234'], 'a.pdf', { type: 'application/pdf' });
    expect(await shown()).not.toContain('_error');
    await (await button('global.button.accept')).click();
    expect(await result).toEqual({ base64: 'data:application/pdf;base64,MTIzNA==', name: 'a.pdf', extension: 'pdf' });
  });

  it('hands back the file chosen earlier, and nothing when cancelled', async () => {
    const file = { base64: 'data:image/png;base64,AA==', name: 'a.png' };
    const kept = open({ fileTypes: ['png'], file });
    // The earlier file is held from the start, so accept works without a pick.
    await (await button('global.button.accept')).click();
    expect(await kept).toEqual({ ...file, extension: 'png' });
    const cancelled = open({ fileTypes: ['png'], file });
    await (await button('global.button.cancel')).click();
    expect(await cancelled).toBeUndefined();
  });

  it('keeps a file that could not be sent, closes once it is stored, and stops the upload when it is cancelled', async () => {
    const file = { base64: 'data:image/png;base64,AA==', name: 'a.png' };
    let answer = new Subject<unknown>();
    const result = open({ fileTypes: ['png'], file, send: () => answer });
    await (await button('global.button.accept')).click();
    expect(await canAccept()).toBe(false);
    // The send function returns whatever answer holds when it is called. The new subject is put in
    // place before the old one fails, because a failed subject would pass its error straight to
    // the second attempt.
    const failing = answer;
    answer = new Subject();
    failing.error(new Error());
    expect(await shown()).toContain('global.state.action_failed');
    await (await button('global.button.accept')).click();
    expect(await shown()).not.toContain('global.state.action_failed');
    answer.next({});
    expect(await result).toEqual({ ...file, extension: 'png' });

    answer = new Subject();
    const cancelled = open({ fileTypes: ['png'], file, send: () => answer });
    await (await button('global.button.accept')).click();
    await (await button('global.button.cancel')).click();
    expect(await cancelled).toBeUndefined();
    // Cancelling destroys the dialog, and takeUntilDestroyed then drops its subscription to the
    // upload.
    expect(answer.observed).toBe(false);
  });

  it('has a square cut out of a photo before it can be accepted', async () => {
    // Cropping needs a real canvas, and the cropper needs an object URL as soon as it loads.
    vi.spyOn(URL, 'createObjectURL').mockReturnValue('');
    const result = open({ fileTypes: ['image/jpg'], userPhotoInscription: true });
    // Uses pick, not choose: a photo leads to the cropper, so neither an enabled accept button nor
    // an error would appear and choose would time out.
    const pickPhoto = async () => {
      await pick(['1234'], 'me.png', { type: 'image/png' });
      return vi.waitFor(() => {
        // Until the cropper is rendered, this destructures null and throws, which makes waitFor
        // try again.
        const { componentInstance } = getDebugNode(document.querySelector('app-image-cutter'))!;
        return componentInstance as ImageCutterComponent;
      });
    };
    (await pickPhoto()).cancelled.emit();
    expect(await shown()).toContain('module.shared.files_import.no_file_selected');
    const cutter = await pickPhoto();
    expect(await canAccept()).toBe(false);
    cutter.squareCut.emit(square);
    await (await button('global.button.accept')).click();
    // The name still comes from the picked file, but the extension is that of the cut image, so
    // me.png goes with jpeg.
    expect(await result).toEqual({ base64: square, name: 'me.png', extension: 'jpeg' });
  });

  it.each([
    ['jpeg', ['image/jpg'], true],
    ['pdf', ['jpg', 'pdf'], true],
    ['plain', ['txt'], true],
    ['vnd.openxmlformats-officedocument.wordprocessingml.document', ['docx'], true],
    ['vnd.ms-excel', ['csv'], true],
    ['octet-stream', ['xlsx'], true],
    ['octet-stream', ['png', 'jpg'], false],
    ['svg+xml', ['png', 'jpg'], false],
    ['exe', ['exe'], false],
  ])('a file of the subtype %s where %o may come: %s', (subtype, fileTypes, expected) => {
    // The last row is refused although exe is listed, because a kind missing from the subtype
    // table matches nothing.
    expect(isAllowed(subtype, fileTypes)).toBe(expected);
  });
});
