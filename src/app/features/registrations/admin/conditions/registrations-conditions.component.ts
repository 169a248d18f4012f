/*
 * Shows the conditions in a table and passes its clicks on to a `ConditionDesk`, which holds the
 * loaded list and carries out adding, editing and removing. The row menus are built from the same
 * desk, so they act on the list that the table shows. The component provides the desk itself, so
 * it lives and ends with this page. Until the list has a value, its load state is shown instead.
 */
import { Component, inject } from '@angular/core';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { webLink } from './condition';
import type { ConditionListRow } from './condition';
import { ConditionDesk } from './condition-desk.service';

const tableSettings = (desk: ConditionDesk): TableConfigPrototype<ConditionListRow> => ({
  title: 'conditions',
  noDataMessage: 'no_conditions_found',
  paginator: { size: 20, paginatorType: 'vertical' },
  rowClickEvent: true,
  buttonsDesktop: [
    { type: 'filter' },
    { type: 'primary', icon: 'fas fa-plus', text: 'module.registrations.new_condition', broadcastKey: 'add_condition' },
  ],
  columns: {
    document: menuColumn((row) => {
      // The menu opens the result of `webLink`, not the stored text, and has no link entry when
      // that result is null.
      const link = webLink(row.link);
      // An entry whose condition fails leaves a falsy value in its place. A condition in use,
      // without document or link, is left with the edit entry alone.
      return [
        row.document && {
          text: 'module.registrations.show_document',
          icon: 'fas fa-file',
          href: desk.documentUrl(row),
        },
        link !== null && { text: 'global.common.show_link', icon: 'fas fa-link', href: link },
        { text: 'module.registrations.edit_condition', icon: 'fas fa-pen', run: () => desk.edit(row) },
        !row.inUse && {
          text: 'module.registrations.remove_condition',
          icon: 'fas fa-trash',
          danger: true,
          // Offered just for a condition that is not in use.
          run: () => desk.remove(row),
        },
      ];
    }),
    name: { title: 'name', type: 'string', sort: true, filter: true },
  },
});

/** Lists the terms and consents that the club's registrations can ask people to accept. */
@Component({
  selector: 'app-registrations-conditions',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.conditions.hasValue()) {
      <app-zaldek-table
        [settings]="settings"
        [source]="desk.conditions.value()"
        (onButtonClicked)="desk.add()"
        (onRowClicked)="desk.edit($event)"
      />
    } @else {
      <app-load-state [of]="desk.conditions" />
    }
  `,
  providers: [ConditionDesk],
})
export default class RegistrationsConditionsComponent {
  protected readonly desk = inject(ConditionDesk);
  /**
   * Has to stay below `desk`, because fields are initialised in order and the settings capture it.
   */
  protected readonly settings = tableSettings(this.desk);

  constructor() {
    usePage({ title: 'global.common.conditions' });
  }
}
