import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, Injector, input, signal, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatMenu, MatMenuContent, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { tellDone } from '@shared/feedback/tell';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import type { TableRowConfig } from '../table-settings';
import { NamedAfterRowDirective } from './row-name';

/** An icon beside the menu button that shows a state of the row, such as "hidden". */
export interface RowMark {
  /** A translation key or a fixed text. */
  text: string;
  /** Icon font classes. */
  icon: string;
}

/** A menu entry. It has one of `run`, `link` and `href`. */
export interface RowAction extends RowMark {
  run?: () => unknown;
  /** A page of the application, without its language. */
  link?: string | readonly (string | number)[];
  /** A complete URL, opened in another tab. */
  href?: string;
  disabled?: boolean;
  /** A translation key shown under the text, such as the reason why the entry is disabled. */
  hint?: string;
  /** The entry removes something or cannot be undone. */
  danger?: boolean;
}

/** Falsy entries are left out, so an entry can be written as `row.active && { … }`. */
export type Entries<T> = readonly (T | false | null | undefined)[];

/** The menu of a row. Lists get it through `menuColumn`; a cell of a screen's own can place it directly. */
@Component({
  selector: 'app-row-menu',
  imports: [
    AppLinkDirective,
    LabelPipe,
    MatDivider,
    MatIconButton,
    MatMenu,
    MatMenuContent,
    MatMenuItem,
    MenuTriggerDirective,
    MatTooltip,
    NamedAfterRowDirective,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  templateUrl: './row-menu.component.html',
  styleUrl: './row-menu.component.scss',
  // A click on the menu is not a click on its row.
  host: { '(click)': '$event.stopPropagation()' },
})
export class RowMenuComponent {
  /** What the actions are about. A table's row tells that itself. */
  readonly of = input('');
  readonly actions = input.required<RowAction[], Entries<RowAction>>({ transform: present });
  readonly marks = input<RowMark[], Entries<RowMark>>([], { transform: present });
  private readonly trigger = viewChild(MenuTriggerDirective);

  /** Dangerous entries come last, below a line. */
  protected readonly ordered = computed(() => [
    ...this.actions().filter(({ danger }) => !danger),
    ...this.actions().filter(({ danger }) => danger),
  ]);
  protected readonly firstDanger = computed(() => this.ordered().findIndex(({ danger }) => danger));

  /** The text of the entry that was run last. */
  private readonly latest = signal('');

  constructor() {
    const injector = inject(Injector);
    // Nobody hears that a row has been hidden, for example. Its menu then offers to show it instead.
    effect(() => {
      const latest = this.latest();
      if (!latest || this.actions().some(({ text }) => text === latest)) return;
      this.latest.set('');
      tellDone(injector, latest);
    });
  }

  /** A closing menu still takes clicks while it fades out, so the second half of a double click is ignored. */
  protected run({ run, text, disabled }: RowAction): void {
    if (disabled || !this.trigger()?.menuOpen) return;
    this.latest.set(text);
    run?.();
  }
}

function present<T>(entries: Entries<T>): T[] {
  return entries.filter((entry): entry is T => !!entry);
}

interface MenuColumn<Row extends object> extends TableRowConfig<Row> {
  actionsOf: (row: Row) => Entries<RowAction>;
  marksOf: (row: Row) => Entries<RowMark>;
}

@Component({
  selector: 'app-row-menu-cell',
  imports: [RowMenuComponent],
  template: `<app-row-menu [actions]="header().actionsOf(rowData())" [marks]="header().marksOf(rowData())" />`,
})
class RowMenuCellComponent {
  readonly rowData = input.required<object>();
  readonly header = input.required<MenuColumn<object>>();
}

/** Returns the settings of a column that holds each row's menu and, optionally, its marks. */
export function menuColumn<Row extends object>(
  actionsOf: MenuColumn<Row>['actionsOf'],
  marksOf: MenuColumn<Row>['marksOf'] = () => [],
): MenuColumn<Row> {
  return {
    type: 'custom',
    role: 'menu',
    configTitle: 'actions',
    stickedFront: true,
    hideSticky: true,
    noExport: true,
    renderComponent: RowMenuCellComponent,
    actionsOf,
    marksOf,
  };
}
