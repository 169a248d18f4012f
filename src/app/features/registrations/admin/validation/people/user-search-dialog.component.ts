/*
 * Shows all loaded users of the club in the candidate table, with the surname from the request as
 * the first filter. The list comes from the shared `ClubUsers`, so opening the dialog does not
 * itself start another read, and a load state takes the table's place until there is a value.
 * Choosing a row closes the dialog with an object that holds the user's id, which the opener
 * reads.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { ApplicantData, Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { whoIs } from '@shared/people/who';
import { LabelPipe } from '@shared/text/label.pipe';
import { CandidateTableComponent } from './candidate-table.component';
import { candidateRow, storedBirthdate } from './candidates';
import { ClubUsers } from './club-users.service';

/** Searches all of the club's users for one person, and closes with the `id` of the chosen one. */
@Component({
  selector: 'app-registrations-id-validation',
  imports: [CandidateTableComponent, DialogFrameComponent, LabelPipe, LoadStateComponent, TranslatePipe],
  template: `
    <app-dialog-frame [heading]="'module.registrations.validate_inscription_of' | translate | label: name">
      @if (users.all.hasValue()) {
        <app-candidate-table [rows]="rows()" [surname]="person.lastName" (linked)="dialogRef.close({ id: $event })" />
      } @else {
        <app-load-state size="small" [of]="users.all" />
      }
    </app-dialog-frame>
  `,
})
export class UserSearchDialogComponent {
  protected readonly dialogRef = inject<MatDialogRef<unknown, { id: Id }>>(MatDialogRef);
  protected readonly users = inject(ClubUsers);
  protected readonly person = inject<{ userInfo: ApplicantData }>(MAT_DIALOG_DATA).userInfo;
  /**
   * The heading gets the birth date in year-month-day order, even if the request holds it as
   * day/month/year.
   */
  protected readonly name = whoIs(inject(Injector), {
    ...this.person,
    birthdate: storedBirthdate(this.person.birthdate ?? ''),
  });
  /**
   * These rows carry no `isLikely`, so no button is filled here. That also holds for users whom
   * the table of candidates marks as likely.
   */
  protected readonly rows = computed(() => this.users.list().map(candidateRow));
}
