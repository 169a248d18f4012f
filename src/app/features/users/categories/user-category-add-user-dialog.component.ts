import { Component, computed, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import type { Id, UserCategory } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { openCategoryDialog } from './open-category-dialog';

export interface AddUserCategoryData {
  user: { id: Id };
  /** The categories that the user has already. */
  categories?: readonly { id: Id }[];
}

/** Adds one user to a visible category, which may be created on the way. */
@Component({
  selector: 'app-user-category-add-user-dialog',
  imports: [DialogFrameComponent, LoadStateComponent, ReactiveFormsModule, SelectFieldComponent, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="'module.user.add_user_category' | translate"
      [submission]="sending"
      [disabled]="!categories.hasValue()"
    >
      @if (categories.hasValue()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-select-field
            label="module.user.user_category"
            [control]="form.controls.category"
            [options]="options()"
            (chosen)="$event.value === 'new' && create()"
          />
        </form>
      } @else {
        <app-load-state size="small" [of]="categories" />
      }
    </app-dialog-frame>
  `,
})
export class UserCategoryAddUserDialogComponent {
  private readonly apiUserCategory = inject(ApiUserCategoryService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, UserCategory>>(MatDialogRef);
  private readonly data = inject<AddUserCategoryData>(MAT_DIALOG_DATA);

  private readonly held = new Set(this.data.categories?.map(({ id }) => id));
  protected readonly categories = rxResource({
    stream: () =>
      this.apiUserCategory.getUserCategories().pipe(map((list) => list.filter(({ id }) => !this.held.has(id)))),
  });
  protected readonly options = computed(() => [
    { id: 'new', name: 'module.user.add_tag' },
    ...(this.categories.value() ?? []).map((category) => ({ id: category, name: category.name })),
  ]);
  protected readonly form = new FormGroup({
    category: new FormControl<UserCategory | null>(null, Validators.required),
  });
  protected readonly sending = submission(this.form);

  protected async create(): Promise<void> {
    this.form.reset();
    await openCategoryDialog(this.injector);
    this.form.reset();
    this.categories.reload();
  }

  protected async save(): Promise<void> {
    const category = this.form.value.category!;
    const link = () => this.apiUserCategory.linkUserToCategory(this.data.user.id, category.id);
    if (await this.sending.run(link, 'module.shared.dialog.info.error-saved-information'))
      this.dialogRef.close(category);
  }
}
