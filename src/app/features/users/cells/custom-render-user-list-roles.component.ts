/*
 * Turns the roles of a row into lines for `CellLinesComponent`. `heldRoles` sorts them by weight,
 * and the names are translated afterwards.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { CellLinesComponent } from './cell-lines.component';
import { entriesOf, heldRoles } from './cell-texts';

/** The two most important roles, and the number of the others. */
@Component({
  selector: 'app-user-roles-cell',
  imports: [CellLinesComponent],
  template: '<app-cell-lines [lines]="lines()" />',
})
export class CustomRenderUserListRolesComponent {
  private readonly translate = inject(TranslateService);

  readonly value = input<unknown>();
  protected readonly lines = computed(() => {
    const names = heldRoles(entriesOf(this.value())).map((code) => this.translate.instant(`global.roles.${code}`));
    // `splice` also takes the two out of `names`, so four roles give one line with two names and
    // two more lines, folded to "+2".
    const first = names.splice(0, 2).join(', ');
    return first ? [first, ...names].map((title) => ({ title })) : [];
  });
}
