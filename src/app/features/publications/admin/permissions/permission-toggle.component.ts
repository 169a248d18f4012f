/*
 * Shows a permission cell as a slide toggle. For a role, switching only updates the cell's signal;
 * for a user, the new value is sent to the API, and the signal follows once that succeeds.
 * Meanwhile the toggle displays an optimistic value and is disabled.
 */
import { _IdGenerator } from '@angular/cdk/a11y';
import { Component, computed, inject, Injector, input, signal } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiUsersService } from '@communications/api-users.service';
import { optimistic } from '@core/optimistic';
import { attempt } from '@shared/feedback/attempt';
import { NamedRow } from '@shared/zaldek-table/cells/row-name';
import { nameOf } from './permission-cell';
import type { PermissionCell } from './permission-cell';

/** Toggles one permission. A per-user setting is saved immediately. */
@Component({
  selector: 'app-permission-toggle',
  imports: [MatSlideToggle, MatTooltip, TranslatePipe],
  template: `
    @let cell = value();
    <span hidden [id]="nameId">{{ nameOf(cell.code) | translate }}</span>
    <mat-slide-toggle
      [checked]="isOn.shown()"
      [disabled]="cell.isFixed || isSaving()"
      [aria-labelledby]="nameId + ' ' + row.nameIds()"
      [matTooltip]="hint()"
      (change)="toggle($event.checked)"
    />
  `,
})
export class PermissionToggleComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  readonly value = input.required<PermissionCell>();

  protected readonly row = inject(NamedRow);
  /**
   * A generated id keeps the aria-labelledby reference unique when many toggles are on the page.
   */
  protected readonly nameId = inject(_IdGenerator).getId('permission-');
  protected readonly nameOf = nameOf;
  /** The list may be read again while the next switch is being saved. */
  protected readonly isOn = optimistic(() => this.value().isOn());
  protected readonly isSaving = signal(false);
  protected readonly hint = computed(() => {
    const { code, isOn, isFixed, userId } = this.value();
    // A setting that a user merely inherits can't be switched here, so it gets no invitation to
    // swipe.
    if (isFixed && userId) return '';
    const status = this.translate.instant(nameOf(code)).toLowerCase();
    // The hint names the effect of the next swipe: a permission that is on offers to prevent, one
    // that is off to allow.
    const text = isOn() ? 'module.publications.swipe_for_prevent' : 'module.publications.swipe_for_allow';
    return this.translate.instant(text, { status });
  });

  protected async toggle(allow: boolean): Promise<void> {
    const { code, isOn, userId } = this.value();
    // No user id means a role's cell, which is changed in place without a request.
    if (!userId) return isOn.set(allow);
    // Disables the toggle until the request ends, so that two saves of one setting can't overtake
    // each other.
    this.isSaving.set(true);
    await this.isOn.during(
      () => allow,
      async () => {
        const saving = this.apiUsersService.editUserPermisions({ userId, allow }, code);
        // The cell is read again instead of using the isOn taken above, because the list may have
        // supplied a new cell during the request. After a failure the signal keeps its old value.
        if (await attempt(this.injector, saving)) this.value().isOn.set(allow);
      },
    );
    this.isSaving.set(false);
  }
}
