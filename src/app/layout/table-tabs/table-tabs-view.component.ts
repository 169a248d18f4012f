import { Component, inject, Injector, input, reflectComponentType, viewChild, ViewContainerRef } from '@angular/core';
import type { Provider } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { IS_LIST_SHOWN } from '@core/requests/record-changes';
import { provideEmbeddedScreens, usePage } from '../use-page';
import { RECORD_TAB } from './record-tab';
import { TabSlots } from './tab-slots.service';
import type { TableTabLink } from './table-tab';

@Component({ selector: 'app-table-tabs-page', imports: [RouterOutlet], template: '<router-outlet />' })
class RoutedPageComponent {}

/** Names the page after the record, because the list sets the title too and stays alive behind it. */
@Component({ selector: 'app-record-name', template: '' })
class RecordNameComponent {
  constructor() {
    const link = inject(RECORD_TAB);
    const slots = inject(TabSlots);
    usePage(() => ({ title: slots.titleOf(link) }), { evenIfEmbedded: true });
  }
}

/**
 * Holds the list, which stays alive while hidden, and the screen of the active record tab. The strip calls it directly,
 * because a screen must be gone before the router activates the next record, which is sooner than the next render.
 */
@Component({
  selector: 'app-table-tabs-view',
  template: `
    <div [hidden]="!fixed()"><ng-container #list /></div>
    <div [hidden]="fixed()"><ng-container #record /></div>
  `,
  styles: `
    :host {
      display: block;
    }

    /* The browser keeps the layout of the hidden list, so that it shows again at once. */
    @supports (content-visibility: hidden) {
      div[hidden] {
        display: block;
        content-visibility: hidden;
      }
    }
  `,
})
export class TableTabsViewComponent {
  /** Whether the list is the active tab. */
  readonly fixed = input.required<boolean>();

  private readonly list = viewChild.required('list', { read: ViewContainerRef });
  private readonly record = viewChild.required('record', { read: ViewContainerRef });
  private recordLink: TableTabLink | null = null;

  showList(link: TableTabLink): void {
    this.list().clear();
    createScreen(this.list(), link, [{ provide: IS_LIST_SHOWN, useValue: this.fixed }]);
  }

  /** Keeps the screen if it is this tab's already. Null drops it. */
  showRecord(link: TableTabLink | null): void {
    if (link === this.recordLink) return;
    this.recordLink = link;
    this.record().clear();
    if (!link) return;
    const providers = [{ provide: RECORD_TAB, useValue: link }, provideEmbeddedScreens()];
    createScreen(this.record(), link, providers, RecordNameComponent);
    createScreen(this.record(), link, providers);
  }
}

function createScreen(
  container: ViewContainerRef,
  link: TableTabLink,
  providers: Provider[],
  type = link.renderComponent ?? RoutedPageComponent,
): void {
  const injector = Injector.create({ providers, parent: container.injector });
  const screen = container.createComponent<unknown>(type, { injector });
  const inputs = reflectComponentType(type)?.inputs.map(({ templateName }) => templateName) ?? [];
  for (const [name, value] of Object.entries({ info: link.info, link })) {
    if (inputs.includes(name)) screen.setInput(name, value);
  }
}
