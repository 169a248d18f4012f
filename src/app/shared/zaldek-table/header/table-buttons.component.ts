import { Component, computed, input, output } from '@angular/core';
import { MatButton, MatIconButton, MatMiniFabButton } from '@angular/material/button';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { MatOption, MatSelect } from '@angular/material/select';
import type { MatSelectChange } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { FormFields } from '@shared/forms/form-fields';
import type { ListButton, TableButton, TableConfigPrototype } from '../table-settings';

/** What a button reports: its key, or with it the choice made. */
export type ButtonEvent = string | { key: string; event: MatSelectChange };

const isShown = ({ condition }: { condition?: () => boolean }) => !condition || condition();

/** The buttons that a screen puts above its table. */
@Component({
  selector: 'app-table-buttons',
  imports: [
    FormFields,
    MatButton,
    MatIconButton,
    MatMenu,
    MatMenuItem,
    MatMenuTrigger,
    MatMiniFabButton,
    MatOption,
    MatSelect,
    MatTooltip,
    TranslatePipe,
  ],
  templateUrl: './table-buttons.component.html',
  styleUrl: './table-buttons.component.scss',
})
export class TableButtonsComponent {
  readonly settings = input.required<Pick<TableConfigPrototype, 'buttonsDesktop' | 'buttonsMobile'>>();
  readonly narrow = input(false);
  readonly filtersExpanded = input(true);
  readonly pressed = output<ButtonEvent>();
  readonly foldFilters = output();
  readonly configure = output();

  /** In a wide window the icons stand first, and a list without entries is not there. */
  protected readonly buttons = computed(() => {
    const { buttonsDesktop = [], buttonsMobile = buttonsDesktop } = this.settings();
    if (this.narrow()) return buttonsMobile.filter(isShown);
    const shown = buttonsDesktop.filter((button) =>
      button.type === 'list' ? entriesOf(button).length : isShown(button),
    );
    return [...shown.filter(isIcon), ...shown.filter((button) => !isIcon(button))];
  });
  protected readonly entriesOf = entriesOf;
}

const entriesOf = ({ options }: ListButton) => options.filter(isShown);
const isIcon = ({ type }: TableButton) => ['filter', 'configuration', 'custom-icon'].includes(type);
