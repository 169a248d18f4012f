/*
 * Turns the state of a `RoleForm`, which the parent creates and passes in, into what the selects
 * of role and teams need. The option lists and the load state are computed from the inputs, so
 * they follow each change of role, section or season that reaches the form. Nothing is stored
 * here: choices live in the form's own group.
 */
import { Component, computed, input } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { RoleCode } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { noTeamsNotice } from '@features/teams/shared/no-teams';
import { noTeam } from './role-form';
import type { RoleForm } from './role-form';

/** The role and, for a team role, its section and teams. The content stands between these two. */
@Component({
  selector: 'app-role-fields',
  imports: [AlertsComponent, FormFields, LoadStateComponent, MatOption, MatSelect, SelectFieldComponent],
  templateUrl: './role-fields.component.html',
  styles: ':host { display: contents; }',
})
export class RoleFieldsComponent {
  readonly form = input.required<RoleForm>();
  /** Without any, the role is fixed and its field is left out. */
  readonly roles = input.required<readonly { code: RoleCode; blocked?: boolean }[]>();
  /** Other lists that must arrive before the teams can. */
  readonly waitsFor = input<ResourceRef<unknown>[]>([]);
  readonly teamError = input('global.validator.required');

  protected readonly noTeams = noTeamsNotice();
  protected readonly roleChoices = computed(() =>
    this.roles().map(({ code, blocked }) => ({ id: code, name: `global.roles.${code}`, disabled: blocked })),
  );
  protected readonly teamChoices = computed(() => {
    // Only a request gets the extra option with the id '-1'. `teamIds` in the form drops that id
    // again, so it is never sent as a team.
    const { isRequest, teamList } = this.form();
    return [
      ...(isRequest ? [{ id: noTeam, name: 'module.user.no_team' }] : []),
      ...teamList().map(({ id, name, blocked }) => ({ id, name: name ?? '', disabled: blocked })),
    ];
  });
  protected readonly lists = computed(() => [...this.waitsFor(), this.form().teams]);
  /**
   * A failed list counts as pending just like a loading one. An idle one does not, for example the
   * teams while no role is chosen.
   */
  protected readonly isPending = computed(() => this.lists().some((list) => list.isLoading() || list.error()));

  constructor() {
    // Passed as a function because a required input has no value yet while the constructor runs,
    // and reading it here would throw.
    redrawWith(() => this.form().group);
  }
}
