import { Component, inject, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import type { PublicationCategoryRecord } from '../../publication';

type Edited = Pick<PublicationCategoryRecord, 'id' | 'name' | 'description'>;

/** Writes the name and the description of a category: of a new one, or of one that exists in the language in use. */
@Component({
  selector: 'app-publication-category-dialog',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    DialogFrameComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './category-dialog.component.html',
  styles: `
    form {
      display: grid;
      gap: var(--space-1);
      padding-top: var(--space-2);
    }
  `,
})
export class CategoryDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  /** None for a new category. */
  protected readonly category = inject<Edited | null>(MAT_DIALOG_DATA);

  protected readonly form = new FormGroup({
    name: new FormControl(this.category?.name ?? '', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern(/\S/)],
    }),
    /** Null until somebody writes into it. */
    description: new FormControl(this.category?.description ?? null),
  });
  protected readonly isSaving = signal(false);
  protected readonly hasFailed = signal(false);

  /** Answers whether something was saved. */
  static async open(injector: Injector, category: Edited | null = null): Promise<boolean> {
    const dialog = openDialog<Edited | null, boolean>(injector, CategoryDialogComponent, category, 'modal-lg');
    return (await firstValueFrom(dialog.afterClosed())) ?? false;
  }

  protected async save(): Promise<void> {
    if (this.form.invalid || this.isSaving()) return;
    const changes = this.changes();
    if (!Object.keys(changes).length) {
      this.dialogRef.close(false);
      return;
    }
    this.isSaving.set(true);
    this.hasFailed.set(false);
    const saving = this.category
      ? this.apiPublicationsService.updateCategory(this.category.id, changes)
      : this.apiPublicationsService.createCategory(changes);
    try {
      await firstValueFrom(saving);
      this.dialogRef.close(true);
    } catch {
      this.hasFailed.set(true);
    }
    this.isSaving.set(false);
  }

  /** Only what differs is sent. */
  private changes(): Partial<Edited> {
    const { name, description } = this.form.getRawValue();
    return {
      ...(name !== this.category?.name && { name }),
      ...(description !== (this.category?.description ?? null) && { description }),
    };
  }
}
