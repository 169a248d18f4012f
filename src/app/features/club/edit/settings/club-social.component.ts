import { Component, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openInfoDialog } from '@shared/dialogs/open-dialogs';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { SavedClub } from '../../saved-club.service';
import { ClubEditService } from '../../shared/club-edit.service';

/** The links to the club's profiles that the site's top bar shows. */
@Component({
  selector: 'app-club-social',
  imports: [FormActionsComponent, FormFields],
  template: `
    <form class="form-grid" [formGroup]="socialForm" (ngSubmit)="validClubData()">
      @for (network of networks; track network.name) {
        <mat-form-field>
          <mat-label>{{ network.label }}</mat-label>
          <i matIconPrefix aria-hidden="true" [class]="network.icon"></i>
          <input matInput inputmode="url" autocapitalize="none" [formControlName]="network.name" />
        </mat-form-field>
      }
      <app-form-actions verb="global.button.save_changes" busyText="global.button.saving" [submission]="sending" />
    </form>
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
export class ClubSocialComponent {
  private readonly appService = inject(AppService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly savedClub = inject(SavedClub);
  private readonly injector = inject(Injector);
  private readonly club = inject(ClubsService).getClubData()!;

  protected readonly networks = [
    { name: 'facebook', label: 'Facebook', icon: 'fab fa-facebook' },
    { name: 'twitter', label: 'Twitter', icon: 'fab fa-twitter' },
    { name: 'instagram', label: 'Instagram', icon: 'fab fa-instagram' },
    { name: 'youtube', label: 'Youtube', icon: 'fab fa-youtube' },
  ];
  protected readonly socialForm = inject(NonNullableFormBuilder).group({
    facebook: this.club.facebookUrl ?? '',
    twitter: this.club.twitterUrl ?? '',
    instagram: this.club.instagramUrl ?? '',
    youtube: this.club.youtubeUrl ?? '',
  });
  protected readonly sending = submission(this.socialForm);

  constructor() {
    this.clubEditService.setClub(this.club);
  }

  protected async validClubData(): Promise<void> {
    await this.sending.run(async () => {
      const { facebook, instagram, twitter, youtube } = this.socialForm.getRawValue();
      const links = { facebookUrl: facebook, instagramUrl: instagram, twitterUrl: twitter, youtubeUrl: youtube };
      const saving = this.clubEditService.updateClub(links).then((club) => this.savedClub.take(club));
      if (!(await attemptWithDialog(this.injector, saving))) return false;
      this.appService.broadcast('updateClub', {});
      void openInfoDialog(this.injector, { type: 'sucess-saved-information' });
      return true;
    });
  }
}
