/*
 * Draws the frame of one open request: a bar of tabs above the outlet for its child routes. The
 * links of the bar start from the id kept in the tab, while the current address decides whether
 * the bar is there.
 */
import { Component, computed } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { pathOf } from '@core/back-history';
import type { Id } from '@core/records';
import { currentAddress } from '@layout/navigation/current-address';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';

/** The tab of one request: its tab bar, which is hidden during a validation, and its current page. */
@Component({
  selector: 'app-request-id',
  imports: [RecordTabBarComponent, RouterOutlet],
  template: `
    @if (!isValidating()) {
      <app-record-tab-bar tabs="navbarRequest" [base]="'./request/' + tab.info.id" />
    }
    <router-outlet />
  `,
})
export class RequestIdComponent {
  private readonly address = currentAddress();

  protected readonly tab = injectRecordTab<{ id: Id }>();
  /**
   * Matches `/request/31/validate` and what lies below it, but not `/request/31/validated`, since
   * a slash or the end must follow.
   */
  protected readonly isValidating = computed(() => /\/request\/[^/]+\/validate(\/|$)/.test(pathOf(this.address())));
}
