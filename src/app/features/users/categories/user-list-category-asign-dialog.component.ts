/*
 * Lets the user pick a category and links all users passed in the dialog's data to it. Categories
 * load when the dialog is created, and the form replaces the load state as soon as they are there.
 * `save` sends the request through `saveForUsers`, run by `sending`, and closes the dialog with
 * `true` on success.
 */
import { Component, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { saveForUsers } from '../save-for-users';

/** Adds several users to one category with a single request. */
@Component({
  selector: 'app-user-list-category-asign-dialog',
  imports: [DialogFrameComponent, LoadStateComponent, ReactiveFormsModule, SelectFieldComponent, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="'module.user.assign_category' | translate"
      [submission]="sending"
      [disabled]="!form.value.category"
    >
      @if (categories.hasValue()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-select-field
            label="module.user.user_category"
            [control]="form.controls.category"
            [options]="categories.value()"
          />
          @if (!categories.value().length) {
            <p>{{ 'module.user.no_categories' | translate }}</p>
          }
          <p>{{ 'global.state.selected_count' | translate: { count: userIds.length } }}</p>
        </form>
      } @else {
        <app-load-state size="small" [of]="categories" />
      }
    </app-dialog-frame>
  `,
})
export class UserListCategoryAsignDialogComponent {
  private readonly apiUserCategory = inject(ApiUserCategoryService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  /**
   * Only the ids are kept, for the request and for the number shown in the form.
   */
  protected readonly userIds = inject<{ users: readonly { id: Id }[] }>(MAT_DIALOG_DATA).users.map(({ id }) => id);

  /**
   * The list is offered as the API returns it, not turned into a tree, so a sub-category can be
   * picked where it is listed on its own.
   */
  protected readonly categories = rxResource({ stream: () => this.apiUserCategory.getUserCategories(false) });
  protected readonly form = new FormGroup({ category: new FormControl<Id | null>(null, Validators.required) });
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    // The type allows null, as the form starts without a choice; the dialog's button stays
    // disabled until there is one.
    const category = this.form.value.category!;
    // A function, so that the request is made only when `sending` runs it.
    const link = () =>
      saveForUsers(this.injector, this.userIds, (users) => this.apiUserCategory.linkUserToCategory(users, category));
    // Any other result leaves the dialog open, with the choice still in the form.
    if (await this.sending.run(link, 'module.shared.dialog.info.error-saved-information')) this.dialogRef.close(true);
  }
}
