/*
 * Lists the people whom the person of the current page supervises, as a table or as a notice when
 * there are none. The response is cut down to flat rows, and those rows feed both the columns and
 * the addresses. A click on a row and the edit entry of its menu take the same path to the forms,
 * while the other entry stops at the profile. All addresses are nested under the tutor's own
 * settings.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { surnamesOf } from '@core/people';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { nameColumn } from '../cells/columns';
import { usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';

/**
 * What one table row needs. `id` and `username` have no column of their own: they serve the links.
 * `image` holds a reference by kind and id, not a picture.
 */
interface SupervisedRow {
  id: Id;
  username: string;
  image: { item: 'user'; id: Id };
  name: string;
  surname: string;
}

/** The people in a tutor's care. Each row leads to that person's pages. */
@Component({
  selector: 'app-user-edit-supervised',
  imports: [AlertsComponent, LoadStateComponent, PersonHeadingComponent, ZaldekTableComponent],
  template: `
    <app-person-heading text="global.title.supervised" />
    @if (!rows.hasValue()) {
      <app-load-state [of]="rows" />
    } @else if (rows.value().length) {
      <app-zaldek-table [settings]="settings" [source]="rows.value()" (onRowClicked)="editProfile($event)" />
    } @else {
      <app-alerts type="warning" mensaje="module.user.no_supervised" />
    }
  `,
  styleUrl: '../person/person.scss',
})
export default class UserEditSupervisedComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * Their id selects the list, and their username begins the address of each row.
   */
  private readonly tutor = usePersonPage('global.title.supervised').user;

  /**
   * An empty response becomes an empty array, which still counts as a value. The template
   * therefore checks `hasValue` first and the length second, to tell "not loaded" from "nobody".
   */
  protected readonly rows = followingResource(['person'], {
    stream: async (): Promise<SupervisedRow[]> =>
      (await firstValueFrom(this.apiUsersService.getSupervisedUsers(this.tutor.id))).map((user) => ({
        id: user.id,
        username: user.username,
        image: { item: 'user', id: user.id },
        name: user.firstName,
        surname: surnamesOf(user),
      })),
  });

  /**
   * The keys under `columns` name fields of the row, except `actions`, whose menu is built from
   * the whole row. `rowClickEvent` belongs with the `onRowClicked` binding in the template.
   */
  protected readonly settings: TableConfigPrototype<SupervisedRow> = {
    title: 'users',
    noDataMessage: 'no_user_found',
    rowClickEvent: true,
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [{ type: 'filter' }],
    columns: {
      image: { type: 'custom', renderComponent: CustomRenderImageItemComponent },
      name: nameColumn('global.inscription.name'),
      surname: nameColumn('surname'),
      actions: menuColumn((row: SupervisedRow) => [
        {
          text: 'module.user.show_profile',
          icon: 'fas fa-link',
          run: () => this.globalVars.navigate(this.addressOf(row)),
        },
        { text: 'module.user.edit_profile', icon: 'fas fa-pen', run: () => this.editProfile(row) },
      ]),
    },
  };

  /**
   * Adds the row's id as the fragment. For tutor `t1` and a row with username `c1` and id `7`, the
   * address is `/user/t1/settings/supervised/c1/basics#7`.
   */
  protected editProfile(row: SupervisedRow): void {
    void this.globalVars.navigate(`${this.addressOf(row)}/basics`, { fragment: row.id });
  }

  /**
   * Ends without a slash, because `editProfile` appends its own segment.
   */
  private addressOf({ username }: SupervisedRow): string {
    return `/user/${this.tutor.username}/settings/supervised/${username}`;
  }
}
