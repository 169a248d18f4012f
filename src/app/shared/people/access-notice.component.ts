import { Component, computed, inject, Injector, input, resource } from '@angular/core';
import { loaded } from '@core/loaded';
import { AlertsComponent } from '../feedback/alerts/alerts.component';
import { LoadStateComponent } from '../feedback/load-state.component';
import { accessNotice } from './access';
import type { Access } from './access';

/** Says who gets access to whose data, and what the club knows that speaks against it. Stands above the button that gives it. */
@Component({
  selector: 'app-access-notice',
  imports: [AlertsComponent, LoadStateComponent],
  template: `
    @if (notice.hasValue()) {
      @if (notice.value(); as notice) {
        <app-alerts [type]="notice.isDoubtful ? 'warning' : 'info'">
          @for (line of notice.lines; track line) {
            <div>{{ line }}</div>
          }
        </app-alerts>
      }
    } @else {
      <app-load-state size="small" [of]="notice" />
    }
  `,
})
export class AccessNoticeComponent {
  private readonly injector = inject(Injector);

  readonly access = input.required<Access>();

  readonly notice = resource({ params: this.access, loader: ({ params }) => accessNotice(this.injector, params) });
  /** Until the club's data have been looked up, nothing invites a click either. */
  readonly isDoubtful = computed(() => loaded(this.notice)?.isDoubtful ?? !this.notice.hasValue());
}
