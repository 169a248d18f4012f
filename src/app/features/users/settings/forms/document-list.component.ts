/*
 * Edits the identity documents in a parent form's list, where a row has a type, a number and up to
 * two images. A picked image is written as text into the row's own control, and so travels with
 * the parent form when that is saved. The list of types governs both which options a row may still
 * choose and how many rows can be added.
 */
import { Component, inject, Injector, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';
import { DocumentFileComponent, pickDocument } from '../../person/document-file.component';
import { documentationTypes } from './user-forms';
import type { DocumentGroup, DocumentList } from './user-forms';

/** A person's identity documents, each with the images of its front and back. */
@Component({
  selector: 'app-document-list',
  imports: [DocumentFileComponent, FormFields, IconButtonComponent, MatButton, MatOption, MatSelect],
  template: `
    <section class="card">
      <h2>{{ 'global.common.documents' | translate }}</h2>
      @for (row of rows().controls; track row) {
        @let title = ('global.placeholder.document' | translate) + ' ' + ($index + 1);
        <div role="group" [attr.aria-label]="title">
          <div class="form-grid">
            <mat-form-field>
              <mat-label>{{ 'global.common.type' | translate }}</mat-label>
              <mat-select [formControl]="row.controls.identificationDocumentType">
                @for (type of types; track type.value) {
                  <mat-option [value]="type.value" [disabled]="!$last && isTaken(type.value, row)">{{
                    type.label | translate
                  }}</mat-option>
                }
              </mat-select>
              <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
            </mat-form-field>
            <app-text-field label="global.placeholder.document" [control]="row.controls.identificationDocument" />
          </div>
          <div class="line">
            @for (side of sides; track side.key) {
              @let image = row.controls[side.key];
              @if (image.value) {
                <app-document-file [file]="image.value" [label]="title" />
                <app-icon-button icon="fas fa-pen" text="global.common.edit_image" (click)="selectImage(image)" />
                <app-icon-button text="global.button.remove_image" (click)="setImage(image, null)" />
              } @else {
                <button matButton type="button" (click)="selectImage(image)">{{ side.add | translate }}</button>
              }
            }
            <span class="grow"></span>
            <button matButton type="button" class="danger" (click)="rows().removeAt($index)">
              {{ 'global.common.remove' | translate }}
            </button>
          </div>
        </div>
      }
      @if (rows().length < types.length) {
        <button matButton="outlined" type="button" (click)="rows().addRow()">
          {{ 'module.user.add_document' | translate }}
        </button>
      }
    </section>
  `,
  styleUrl: '../../person/person.scss',
})
export class DocumentListComponent {
  private readonly injector = inject(Injector);

  /**
   * Belongs to the parent form, which adding and removing rows here changes directly. The add
   * button goes once there are as many rows as types, that is at five, but a longer stored list is
   * still shown in full.
   */
  readonly rows = input.required<DocumentList>();

  protected readonly types = documentationTypes;
  /**
   * The keys are names of controls in a DocumentGroup, and "as const" keeps them literal so that
   * the template can index the controls with them.
   */
  protected readonly sides = [
    { key: 'imageDocument', add: 'global.button.add_image_main' },
    { key: 'imageDocumentAux', add: 'global.button.add_image_second' },
  ] as const;

  constructor() {
    // Form controls are not signals, so reading image.value or calling isTaken in the template
    // does not by itself tell Angular about a change.
    redrawWith(this.rows);
  }

  protected isTaken(type: string, row: DocumentGroup): boolean {
    // The row itself is left out, or its own choice would be disabled in its list. With NIF in the
    // first row, NIF is barred in the second but stays open in the first.
    return this.rows().controls.some((other) => other !== row && other.value.identificationDocumentType === type);
  }

  protected async selectImage(image: FormControl<string | null>): Promise<void> {
    const file = await pickDocument(this.injector, ['jpg']);
    // Picking nothing keeps the old image. An empty text becomes null, the same value that
    // removing an image sets.
    if (file) this.setImage(image, file.base64 || null);
  }

  protected setImage(image: FormControl<string | null>, file: string | null): void {
    image.setValue(file);
    // Unlike typing by the user, setValue does not mark a control as changed.
    image.markAsDirty();
  }
}
