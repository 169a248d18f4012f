/*
 * Shows the club's registrations as a table once `desk.rows` has a value, and the load state until
 * then. The component itself keeps no data: rows, selection actions and row clicks go to the
 * `RegistrationDesk` that it provides, so each instance of the list has a desk of its own. Button
 * events pass through `press`, which either navigates or hands over to the desk.
 */
import { Component, inject } from '@angular/core';
import { AuthService } from '@core/services/auth.service';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { showRegistrationAlerts } from '../registration-alert';
import { RegistrationDesk } from './registration-desk.service';
import { tableSettings } from './registration-table-settings';

/** Lists the club's registrations. It stays alive, hidden, while one of them is shown in a tab. */
@Component({
  selector: 'app-registrations-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.rows.hasValue()) {
      <app-zaldek-table
        #table
        [settings]="settings"
        [source]="desk.source"
        (onButtonClicked)="press($event)"
        (onRowClicked)="desk.open($event)"
        (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
      />
    } @else {
      <app-load-state [of]="desk.rows" />
    }
  `,
  providers: [RegistrationDesk],
})
export class RegistrationsListComponent {
  private readonly authService = inject(AuthService);
  private readonly globalVars = inject(GlobalVars);

  protected readonly desk = inject(RegistrationDesk);
  /**
   * Reads `desk`, so it has to stay below that field. The role is passed as a function, which lets
   * the settings ask for it when they need it instead of fixing the answer here.
   */
  protected readonly settings = tableSettings(this.desk, () => this.authService.isSuperAdmin());

  constructor() {
    usePage({ title: 'global.title.forms' });
    showRegistrationAlerts();
  }

  /**
   * Keys other than these two are ignored. Neither promise is awaited.
   */
  protected press(key: ButtonEvent): void {
    if (key === 'add_inscription') void this.globalVars.navigate('/admin/registrations/add');
    if (key === 'create_example') void this.desk.createExample();
  }
}
