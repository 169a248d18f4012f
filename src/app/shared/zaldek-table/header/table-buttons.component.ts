import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import type { MatSelectChange } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import type { TableButton } from '../table-settings';
import { desktopButtons, entriesOf, mobileButtons, withOverflowMenu } from './toolbar-buttons';
import type { ButtonSettings } from './toolbar-buttons';
import { ToolbarSelectComponent } from './toolbar-select.component';

/** A button reports its key; a select reports its key and the change event. */
export type ButtonEvent = string | { key: string; event: MatSelectChange };

/** The buttons that a screen puts above its table. */
@Component({
  selector: 'app-table-buttons',
  imports: [
    MatButton,
    MatIconButton,
    MatMenu,
    MatMenuItem,
    MenuTriggerDirective,
    MatTooltip,
    ToolbarSelectComponent,
    TranslatePipe,
  ],
  templateUrl: './table-buttons.component.html',
  styleUrl: './table-buttons.component.scss',
  host: { '[class.narrow]': 'narrow()', '[class.many]': 'buttons().length > 4' },
})
export class TableButtonsComponent {
  private readonly globalVars = inject(GlobalVars);

  readonly settings = input.required<ButtonSettings>();
  /** The toolbar is about as wide as a phone. */
  readonly narrow = input(false);
  /** Adds a filter button if the settings have none. */
  readonly needsFilterButton = input(false);
  readonly filtersExpanded = input(true);
  readonly pressed = output<ButtonEvent>();
  readonly foldFilters = output();
  readonly configure = output();

  protected readonly buttons = computed(() => {
    const isMobile = this.narrow() || this.globalVars.isMobile();
    const buttons = isMobile ? mobileButtons(this.settings()) : desktopButtons(this.settings());
    if (this.needsFilterButton() && !buttons.some(({ type }) => type === 'filter')) buttons.unshift({ type: 'filter' });
    return this.narrow() ? withOverflowMenu(buttons) : buttons;
  });
  protected readonly entriesOf = entriesOf;
  /** The buttons that the table adds are new records each time, so they are tracked by what they do. */
  protected readonly keyOf = (button: TableButton, i: number) =>
    `${button.type} ${'broadcastKey' in button ? button.broadcastKey : ''} ${i}`;
}
