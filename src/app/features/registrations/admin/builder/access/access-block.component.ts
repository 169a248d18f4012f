/*
 * Edits the privateData part of a registration form: the teams, the roles and the ranges of birth
 * years that may sign up. Each handler takes the current controls from rules(). The two that open
 * a dialog hand it what is already chosen and write the outcome back with setValue, and a dialog
 * that ends without a result leaves the form as it was. The chosen values live in the form alone,
 * so the component keeps no copy that could go stale.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { RoleCode } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';
import { BirthYearsComponent } from '../../widgets/birth-years.component';
import { HelpTipComponent } from '../../widgets/help-tip.component';
import { applyPrivacy, yearRangeForm } from '../registration-form';
import type { RegistrationForm } from '../registration-form';
import { accessTeamName } from '../registration-values';
import type { AccessTeamEntry } from '../registration-values';
import { ChoiceChipsComponent } from './choice-chips.component';
import { RegistrationsSelectRolesDialogComponent } from './select-roles-dialog.component';
import { RegistrationsSelectTeamsDialogComponent } from './select-teams-dialog.component';

/** Who may sign up: anybody, or people of certain teams, roles and years of birth. */
@Component({
  selector: 'app-access-block',
  imports: [
    AlertsComponent,
    BirthYearsComponent,
    ChoiceChipsComponent,
    HelpTipComponent,
    IconButtonComponent,
    MatButton,
    MatSlideToggle,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './access-block.component.html',
  styleUrl: '../../widgets/card.scss',
})
export class AccessBlockComponent {
  private readonly injector = inject(Injector);

  readonly form = input.required<RegistrationForm>();

  protected readonly applyPrivacy = applyPrivacy;
  /**
   * Computed, so the handlers reach the controls of the current form even after the input has been
   * given another one.
   */
  protected readonly rules = computed(() => this.form().controls.privateData.controls);
  protected readonly teamName = accessTeamName;
  protected readonly roleName = (code: RoleCode) => `global.roles.${code}`;

  constructor() {
    redrawWith(this.form);
  }

  protected async addTeams(): Promise<void> {
    const { teams, roles } = this.rules();
    const picked = await openDialog<{ teams: AccessTeamEntry[] }>(
      this.injector,
      RegistrationsSelectTeamsDialogComponent,
      { teams: teams.value },
      { size: 'modal-lg', fillsPhone: true },
    );
    if (!picked) return;
    // The dialog returns only further teams, since it leaves out those passed to it, so appending
    // them makes no duplicates.
    teams.setValue([...teams.value, ...picked.teams]);
    // Teams need a role to go with them: roles [] becomes ['PLA'], while ['COA'] stays as it is.
    if (!roles.value.length) roles.setValue(['PLA']);
  }

  protected async addRole(): Promise<void> {
    const { teams, roles } = this.rules();
    const data = { roles: roles.value, hasTeams: teams.value.length > 0 };
    const picked = await openDialog<{ roles: RoleCode[] }>(
      this.injector,
      RegistrationsSelectRolesDialogComponent,
      data,
      {
        size: 'modal-sm',
      },
    );
    // Unlike the teams, the roles come back as the whole selection and replace the old one. An
    // empty list is truthy, so unticking every role does clear them.
    if (picked) roles.setValue(picked.roles);
  }

  protected addYears(): void {
    this.rules().dates.push(yearRangeForm({ min: null, max: null }));
  }
}
