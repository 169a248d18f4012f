/*
 * Draws a tree of answers as labels with values, and calls itself for each item that has
 * `properties`. An item without them is drawn by its type: a picture, a download button, a contact
 * text or plain text. The tree arrives with its values ready to show, so apart from translating
 * and splitting labels, the work left here is fetching files through `StoredFiles`.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DownloadButtonComponent } from '@shared/download-button.component';
import { attempt } from '@shared/feedback/attempt';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { StoredFiles } from '../../shared/stored-files';
import type { RequestDataItem } from './request-tree';
import { StoredImageComponent } from './stored-image.component';

/** Lists the answers of a group, and of the groups inside it. */
@Component({
  selector: 'app-array-recursive',
  imports: [ContactTextComponent, DownloadButtonComponent, LabelPipe, StoredImageComponent, TranslatePipe],
  template: `
    @for (item of section().properties; track $index) {
      @let label = customTranslate(item.name);
      @if (item.properties) {
        <div class="group">
          <strong>{{ label | label }}</strong>
          <app-array-recursive [section]="item" />
        </div>
      } @else {
        <div class="answer">
          <span class="label">{{ label | label }}&ngsp;</span>
          @if (item.type === 'image') {
            <app-stored-image [file]="'' + item.value" [label]="label" />
          } @else if (item.type === 'file' && item.value) {
            @let hint = 'module.shared.dialog.info.download-excel' | translate;
            <app-download-button [hint]="hint" [label]="hint | label: label" [file]="item" [download]="download" />
          } @else if (isContact(item)) {
            <app-contact-text [text]="item.value" />
          } @else if (item.value) {
            <span class="value">{{ item.value }}</span>
          }
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2) var(--space-5);
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr));
      overflow-wrap: anywhere;
    }
    .group {
      display: grid;
      gap: var(--space-2);
      grid-column: 1 / -1;
    }
    .group > app-array-recursive {
      padding-left: var(--space-3);
      border-left: 2px solid var(--line);
    }
    .label {
      color: var(--ink-soft);
    }
    .value {
      white-space: pre-line;
    }
  `,
})
export class ArrayRecursiveComponent {
  private readonly files = inject(StoredFiles);
  private readonly injector = inject(Injector);
  private readonly translateService = inject(TranslateService);

  /**
   * The name of this section is not drawn here. For a nested group the enclosing instance draws
   * it, so whoever places the outermost one has to supply the heading.
   */
  readonly section = input.required<RequestDataItem>();

  /**
   * An arrow function keeps `this` when the template hands it to the download button as an input.
   * For a file, the item's value is what `StoredFiles` needs to find it, and the item's name goes
   * along with it.
   */
  protected readonly download = ({ value, name }: RequestDataItem) =>
    attempt(this.injector, this.files.download(String(value), name));

  protected isContact({ key = '' }: RequestDataItem): boolean {
    // Matches 'email' and 'phone1', but not 'phone' or 'phone12'. An item without a key counts as
    // '' and is no contact.
    return /^(email|phone\d)$/.test(key);
  }

  /** A name in camel case, such as "DatosDeUsuario", is split into words. */
  protected customTranslate(name: string): string {
    // A name that is no catalogue key comes back from `instant` unchanged, so plain texts pass
    // through. An empty name is not looked up.
    const text = name && String(this.translateService.instant(name));
    // "DatosDeUsuario" becomes "Datos De Usuario"; the lookahead keeps a space from being put
    // before the first letter. Texts wholly in capitals, such as "DNI", would fall apart into
    // letters and are left alone, as are those that already contain a space.
    return text === text.toUpperCase() || text.trim().includes(' ') ? text : text.replace(/(?!^)[A-Z]/g, ' $&');
  }
}
