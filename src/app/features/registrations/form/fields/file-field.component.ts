/*
 * Holds the value of an image or document field: a data URL when the file has just been chosen, a
 * name when it is stored, and an empty text when there is none. Choosing and removing both end in
 * setFile, which writes the `file` signal and the form control together. The preview and the
 * download start from that signal.
 */
import { Component, computed, DestroyRef, inject, Injector, input, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { FileText } from '@core/records';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { isDataUrl, StoredFiles } from '../../shared/stored-files';
import type { SignUpField } from './sign-up-field';

/**
 * This is 15,728,640. Base64 turns that many bytes into 20,971,520 characters, which is why
 * patternCheck in sign-up-field.ts matches only the head of a new file.
 */
const maxSize = 15 * 1024 * 1024;

/** An image or a document of the sign-up form. Its control keeps a stored file's name until the file is replaced. */
@Component({
  selector: 'app-file-field',
  imports: [LoadStateComponent, MatButton, TranslatePipe],
  templateUrl: './file-field.component.html',
  styleUrl: './field.scss',
  styles: `
    img {
      display: block;
      max-height: 160px;
      margin-bottom: var(--space-2);
      border: 1px solid var(--line);
      border-radius: var(--radius-s);
    }
  `,
})
export class FileFieldComponent {
  private readonly storedFiles = inject(StoredFiles);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  readonly field = input.required<SignUpField>();

  protected readonly isImage = computed(() => this.field().widget === 'image');
  /**
   * The control's value is not a signal, so this is computed again only when `field` changes. A
   * new value must be set here as well as in the control.
   */
  protected readonly file = linkedSignal<FileText>(() => this.field().control.value ?? '');
  protected readonly preview = resource({
    // Undefined keeps the resource idle, so nothing is loaded for a document or an empty field.
    params: () => (this.isImage() && this.file()) || undefined,
    loader: async ({ params: file }) => (isDataUrl(file) ? file : this.show(await this.storedFiles.blobOf(file))),
  });

  constructor() {
    redrawWith(() => this.field().control);
  }

  protected error(): string {
    const { control, entry } = this.field();
    // A wrong file is reported at once, while a missing one waits until the field has been
    // touched.
    if (control.hasError('pattern')) return entry.errorMessage ?? 'global.validator.image';
    return control.invalid && control.touched ? 'global.validator.required' : '';
  }

  protected async addImage(): Promise<void> {
    const chosen = await openFilesImportDialog(this.injector, {
      fileTypes: ['image/jpg'],
      maxSize,
      userPhotoInscription: this.field().key === 'userPhoto',
      title: 'module.shared.files_import.select_file',
      message: 'module.shared.files_import.select_image_size_message',
    });
    // Without a result from the dialog, the present file stays.
    if (chosen) this.setFile(chosen.base64);
  }

  protected async addFile(): Promise<void> {
    const chosen = await openFilesImportDialog(this.injector, {
      fileTypes: ['image/jpg', 'image/jpeg', 'image/png', 'application/pdf'],
      maxSize,
      title: 'module.shared.files_import.select_file_message',
    });
    if (chosen) this.setFile(chosen.base64);
  }

  protected deleteImage(): void {
    // Validators.required takes an empty text for missing, so a required field turns invalid and
    // says so at once.
    this.setFile('');
  }

  protected async downloadFile(): Promise<void> {
    const name = this.field().entry.name.replaceAll('.', '_');
    await attempt(this.injector, this.storedFiles.download(this.file(), name), 'global.state.load_failed');
  }

  private setFile(file: FileText): void {
    this.file.set(file);
    this.field().control.setValue(file);
    // Setting a value from code does not mark a control as touched, and error() needs that to
    // report a removed file.
    this.field().control.markAsTouched();
  }

  private show(blob: Blob): string {
    // An object URL keeps its blob in memory until it is revoked, here when the component is
    // destroyed.
    const url = URL.createObjectURL(blob);
    // The file may arrive after the component has gone, too late to register a callback.
    if (this.destroyRef.destroyed) URL.revokeObjectURL(url);
    else this.destroyRef.onDestroy(() => URL.revokeObjectURL(url));
    return url;
  }
}
