/*
 * Lets the office link a person of a request to a user or create a new one, and reports the answer
 * through one of two outputs without saving anything itself. An existing user comes from the
 * candidate table or from the search dialog, and both end in `linked`. A new one comes from a form
 * filled with the person's data, and reaches `created` only after a check against the club's users
 * and, if somebody similar is found, a confirmation. The loaded user list is shared through
 * `ClubUsers`, so the table waits for it and the form stays hidden while it loads.
 */
import { booleanAttribute, Component, computed, inject, Injector, input, output, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { ApplicantData, Id, UserRecord } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { whoIs } from '@shared/people/who';
import { PersonFieldsComponent, personForm, personOf } from '../../../form/person-fields.component';
import { CandidateTableComponent } from './candidate-table.component';
import { seemsToBe, storedBirthdate } from './candidates';
import type { CandidateRow } from './candidates';
import { ClubUsers } from './club-users.service';
import { UserSearchDialogComponent } from './user-search-dialog.component';

/** Asks who a person of a request is: one of the likely users, any other user, or a new one. */
@Component({
  selector: 'app-identity-choice',
  imports: [
    CandidateTableComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    PersonFieldsComponent,
  ],
  template: `
    <section class="sheet">
      <h3>{{ 'module.registrations.link_user' | translate }}</h3>
      <p class="note">{{ 'module.registrations.info_vinculation' | translate }}</p>
      @if (!users.all.hasValue()) {
        <app-load-state size="small" [of]="users.all" />
      } @else if (candidates().length) {
        <app-candidate-table
          [rows]="candidates()"
          [forTutor]="forTutor()"
          [isDoubtful]="isDoubtful()"
          (linked)="linked.emit($event)"
        />
      }
      <button matButton="outlined" type="button" class="add" (click)="linkUser()">
        <i class="fas fa-magnifying-glass" aria-hidden="true"></i>
        {{ 'module.registrations.search_all_database' | translate }}
      </button>
    </section>
    <!-- Only then can it be asked whether the club knows the person already. -->
    @if (!users.all.isLoading()) {
      <form class="sheet" [formGroup]="form()" (ngSubmit)="createUser()">
        <h3>{{ 'module.registrations.create_user' | translate }}</h3>
        <app-person-fields [form]="form()" />
        <app-form-actions
          verb="module.registrations.create_user"
          [look]="likely() || isDoubtful() ? 'outlined' : 'filled'"
          [submission]="creating"
        />
      </form>
    }
  `,
  styleUrl: '../../../requests/request-part.scss',
})
export class IdentityChoiceComponent {
  private readonly injector = inject(Injector);
  protected readonly users = inject(ClubUsers);

  readonly person = input.required<ApplicantData>();
  /**
   * Handed to the table as they come, with their `isLikely` marks. If there are none, the table is
   * left out and the search remains.
   */
  readonly candidates = input.required<CandidateRow[]>();
  readonly forTutor = input(false, { transform: booleanAttribute });
  /** The new user can only be made from the data as they are. */
  readonly isFixed = input(false);
  /** Something speaks against both answers, so that neither button invites a click. */
  readonly isDoubtful = input(false);
  readonly linked = output<Id>();
  readonly created = output<ApplicantData>();

  /** Somebody whom the club knows, and who may be this person. */
  protected readonly likely = computed(() => this.users.list().find((user) => seemsToBe(user, this.person())));
  /**
   * A change of `person` or `isFixed` makes a new form, and what was typed in the old one is gone.
   * Hence `untracked`: signals read while the form is built must not become further reasons to
   * replace it. The birth date is converted first, for example from 15/06/2012 to 2012-06-15.
   */
  protected readonly form = computed(() => {
    const { birthdate, ...person } = this.person();
    const isFixed = this.isFixed();
    return untracked(() => {
      const form = personForm({ ...person, birthdate: birthdate ? storedBirthdate(birthdate) : undefined }, false);
      if (isFixed) form.disable();
      return form;
    });
  });
  /**
   * Gets the signal and not its present value, because the form can be replaced while this object
   * stays.
   */
  protected readonly creating = submission(this.form);

  protected async linkUser(): Promise<void> {
    const data = { userInfo: this.person() };
    const user = await openDialog<{ id: Id }>(this.injector, UserSearchDialogComponent, data, {
      size: 'modal-lg',
      fillsPhone: true,
    });
    // Closing the dialog without a choice gives no user, and the question stays open.
    if (user) this.linked.emit(user.id);
  }

  protected async createUser(): Promise<void> {
    await this.creating.run(async () => {
      // With fixed data the person is passed on exactly as received, so the birth date keeps its
      // stored notation. Otherwise the form's values count, including the office's corrections.
      const person = this.isFixed() ? this.person() : personOf(this.form());
      // `likely` cannot be used here, since it compares the data of the request. A surname
      // corrected in the form may match a user whom the original did not, or no longer match one.
      const known = this.users.list().find((user) => seemsToBe(user, person));
      // If the office declines, the run ends with false before anything is emitted, and the form
      // keeps its values.
      if (known && !(await this.confirmNamesake(known))) return false;
      return this.created.emit(person);
    });
  }

  private confirmNamesake(known: UserRecord): Promise<boolean> {
    return openConfirmDialog(this.injector, { type: 'create-namesake', subject: whoIs(this.injector, known) });
  }
}
