/*
 * Shows a switch for each kind of notice on each channel and saves the choices. Loading turns the
 * listed opt-outs into the `optOuts` signal, which the template reads and `choose` changes. On
 * submit the signal's record is turned back into opt-outs and then into a full list of
 * preferences. The switches show the opposite of what is stored: on means that there is no
 * opt-out.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiMessagesService } from '@communications/api-messages.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { heldIn } from '@shared/forms/record-editor';
import { recordForm } from '@shared/forms/record-form';
import { notSavedKey, savedKey, usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { SaveBarComponent } from '../../person/save-bar.component';
import { channels, noticeGroups, noticeKinds, optOutsIn, preferencesOf, switchesOf } from './notice-kinds';
import type { OptOut } from './notice-kinds';

/** Which notices a person gets on the phone and by e-mail. The platform lists only what they have turned off. */
@Component({
  selector: 'app-user-edit-notifications',
  imports: [LoadStateComponent, MatSlideToggle, PersonHeadingComponent, SaveBarComponent, TranslatePipe],
  template: `
    <app-person-heading text="global.title.notifications" />
    @if (notices.isReady()) {
      <form class="stack" (submit)="$event.preventDefault(); submit()">
        <div class="columns">
          @for (group of groups; track group.name) {
            <section class="card">
              <h2>{{ 'module.user.group.' + group.name | translate }}</h2>
              @for (row of group.rows; track row.section) {
                <div role="group" [attr.aria-labelledby]="row.section">
                  <h3 [id]="row.section">{{ 'module.user.' + row.key | translate }}</h3>
                  <p class="soft">{{ 'module.user.description.' + row.key | translate }}</p>
                  @for (channel of channels; track channel.type) {
                    <mat-slide-toggle
                      [checked]="!optOuts()[row.section + ' ' + channel.type]"
                      (change)="choose(row.section + ' ' + channel.type, $event.checked)"
                      >{{ channel.label | translate }}</mat-slide-toggle
                    >
                  }
                </div>
              }
            </section>
          }
        </div>
        <app-save-bar [submission]="notices.sending" />
      </form>
    } @else {
      <app-load-state [of]="notices" />
    }
  `,
  styleUrl: '../../person/person.scss',
  styles: 'mat-slide-toggle { margin: var(--space-2) var(--space-5) var(--space-1) 0; }',
})
export default class UserEditNotificationsComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  /**
   * The club is read once, and both loading and saving use it, so the preferences read and written
   * belong to the same club.
   */
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  private readonly isCoach = inject(AuthService).hasSomeRole(['COA']);
  private readonly user = usePersonPage('global.title.notifications').user;

  protected readonly channels = channels;
  /**
   * Only a coach sees the trainings group. Hiding it does not touch its opt-outs: they stay in
   * `optOuts` and are sent with the rest.
   */
  protected readonly groups = noticeGroups
    .filter((name) => name !== 'trainings' || this.isCoach)
    .map((name) => ({ name, rows: noticeKinds.filter(({ group }) => group === name) }));
  /** What is not wanted, by its kind and channel, such as "TRAININGS EMAIL". */
  protected readonly optOuts = signal<Record<string, boolean>>({});
  /**
   * The form here is a signal instead of an Angular form group, passed on through `heldIn`.
   */
  protected readonly notices = recordForm('person', {
    load: () => this.read(),
    form: heldIn(this.optOuts),
    // Also fills in false for what is not listed, so the loaded record has the same known fields
    // whether the person has turned off nothing or everything.
    values: ({ listed }) => switchesOf(listed),
  });

  protected choose(name: string, isOn: boolean): void {
    // The switch says what is wanted and the record what is not, hence the negation: turning
    // "TRAININGS EMAIL" off stores true. A new object is needed because a signal compares by
    // identity and would not announce a change made in place.
    this.optOuts.update((known) => ({ ...known, [name]: !isOn }));
  }

  protected submit(): Promise<void> {
    // `optOutsIn` keeps just the true switches, and `preferencesOf` then adds the others as
    // inactive, so a notice turned on again is sent with `active: false` instead of being left
    // out.
    return this.notices.submit(
      (optOuts) =>
        this.apiMessagesService.setUserNotifications(this.user.id, preferencesOf(optOutsIn(optOuts)), this.clubId),
      () => showSuccess(this.injector, savedKey),
      notSavedKey,
    );
  }

  /**
   * The list is wrapped in an object, from which `values` takes it. An exception inside `map`
   * becomes an error of the observable, so a failed copy ends as a failed load.
   */
  private read(): Observable<{ listed: OptOut[] }> {
    const list = this.apiMessagesService.getUserNotifications(this.user.id, this.clubId);
    // Copying fails for a response that is no list, which must not pass for "everything is on".
    return list.pipe(map((listed) => ({ listed: listed.slice() })));
  }
}
