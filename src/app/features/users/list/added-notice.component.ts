import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';

/** What the query parameter `completed` names, in the user's language. Other values are shown as they are. */
const addedNames: Partial<Record<string, string>> = { member: 'global.table.titles.members_one' };

/** The pages that add users return with the query parameter `completed`, which names what they have added. */
@Component({
  selector: 'app-added-notice',
  imports: [AlertsComponent, TranslatePipe],
  template: `
    @if (query()['completed']; as added) {
      <app-alerts type="success" dismissable>{{
        'module.user.added_one' | translate: { name: addedNames[added] ?? added | translate }
      }}</app-alerts>
    }
  `,
  styles: 'app-alerts { display: block; margin-top: var(--space-2); }',
})
export class AddedNoticeComponent {
  protected readonly addedNames = addedNames;
  protected readonly query = toSignal(inject(ActivatedRoute).queryParams, { requireSync: true });
}
