/*
 * Edits the links to the club's profiles on four networks. The loaded club fills the form,
 * `profile` checks each link, and a submit sends all four together through `ClubEditService`. The
 * template draws one input per entry of `networks`, and a dialog reports both failure and success.
 */
import { Component, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { from } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { profileAddress } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { ClubEditService } from '../../shared/club-edit.service';

/** Accepts what the site's top bar makes a link of. */
const profile: ValidatorFn = ({ value }) => (!value || profileAddress(value, 'https://') ? null : { link: true });

/** The links to the club's profiles that the site's top bar shows. */
@Component({
  selector: 'app-club-social',
  imports: [FormActionsComponent, FormFields, LoadStateComponent],
  template: `
    @if (links.isReady()) {
      <form class="form-grid" [formGroup]="socialForm" (ngSubmit)="validClubData()">
        @for (network of networks; track network.name) {
          <mat-form-field>
            <mat-label>{{ network.label }}</mat-label>
            <i matIconPrefix aria-hidden="true" [class]="network.icon"></i>
            <input matInput inputmode="url" autocapitalize="none" [formControlName]="network.name" />
            <mat-error>{{ 'global.validator.link' | translate }}</mat-error>
          </mat-form-field>
        }
        <app-form-actions inView [submission]="links.sending" />
      </form>
    } @else {
      <app-load-state [of]="links" />
    }
  `,
  styleUrl: '../../settings-page.scss',
  styles: `
    i {
      width: 44px;
      font-size: var(--text-l);
      text-align: center;
    }
  `,
})
export default class ClubSocialComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);

  /**
   * Each name has to match a control in `socialForm`, because `formControlName` looks it up by
   * that text when the page is drawn. The names are plain strings here, so the compiler does not
   * notice a mismatch.
   */
  protected readonly networks = [
    { name: 'facebookUrl', label: 'Facebook', icon: 'fab fa-facebook' },
    { name: 'twitterUrl', label: 'Twitter', icon: 'fab fa-twitter' },
    { name: 'instagramUrl', label: 'Instagram', icon: 'fab fa-instagram' },
    { name: 'youtubeUrl', label: 'Youtube', icon: 'fab fa-youtube' },
  ];
  /**
   * No link is required: an empty field passes `profile`, so a club can leave out a network or
   * clear its link. A text that `profileAddress` can't turn into an address sets the `link` error
   * and makes the form invalid.
   */
  protected readonly socialForm = inject(NonNullableFormBuilder).group({
    facebookUrl: ['', profile],
    twitterUrl: ['', profile],
    instagramUrl: ['', profile],
    youtubeUrl: ['', profile],
  });
  protected readonly links = recordForm('club', {
    load: () => from(this.apiClubsService.getClub(this.clubId)),
    form: this.socialForm,
    // Takes just the four links out of the club, so that its other fields do not end up among the
    // form's values.
    values: ({ facebookUrl, twitterUrl, instagramUrl, youtubeUrl }) => ({
      ...{ facebookUrl, twitterUrl, instagramUrl, youtubeUrl },
    }),
  });

  protected async validClubData(): Promise<void> {
    // Everything up to the result counts as sending, which the form actions show through
    // `links.sending`.
    await this.links.sending.run(async () => {
      // The links lie directly on the club, so they are passed as they are, without a part of
      // their own around them. The second argument is the club that was loaded, which is there
      // because the form is drawn only after loading.
      const saving = this.links.save((links, club) => this.clubEditService.updateClub(club!, links));
      // `attemptWithDialog` tells the user about a failure, so only the result is passed on here
      // and the success message is skipped.
      if (!(await attemptWithDialog(this.injector, saving))) return false;
      // Opened without waiting, so that sending is over before the user has closed the message.
      void openInfoDialog(this.injector, { type: 'sucess-saved-information' });
      return true;
    });
  }
}
