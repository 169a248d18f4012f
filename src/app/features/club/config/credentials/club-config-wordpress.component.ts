/*
 * Edits the address and the account of the content site. `recordForm` loads the stored record and
 * fills the form through `values`; `onNext` sends the form back through `save` and, once that has
 * succeeded, ends the WordPress session and tells the user. The password control is filled with an
 * empty text, so an empty password on saving means that the user has not typed a new one.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { webAddress } from '@core/addresses';
import { WordpressService } from '@core/services/wordpress.service';
import { usePage } from '@layout/use-page';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordForm } from '@shared/forms/record-form';

/** The account with which the platform reaches the club's content site. Its password never enters the page. */
@Component({
  selector: 'app-club-config-wordpress',
  imports: [FormActionsComponent, FormFields, LoadStateComponent],
  templateUrl: './club-config-wordpress.component.html',
  styleUrl: '../../settings-page.scss',
})
export default class ClubConfigWordpressComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly wordpressService = inject(WordpressService);
  private readonly injector = inject(Injector);

  /** The template makes the password required while none is stored. */
  protected readonly form = inject(NonNullableFormBuilder).group({
    urlClub: ['', [Validators.required, FormValidators.webAddress]],
    username: ['', Validators.required],
    password: '',
    postImportUrl: '',
  });
  protected readonly credentials = recordForm('club', {
    // The false comes before the spread, so it holds only for an answer without `hasPassword`; an
    // answer that has the key overrides it.
    load: () => this.apiClubsService.getCredentials().pipe(map((stored) => ({ hasPassword: false, ...stored }))),
    form: this.form,
    // The stored `url` goes into the control `urlClub`. The password is blanked here even if the
    // answer contains one.
    values: ({ url, username, postImportUrl }) => ({
      urlClub: url,
      username,
      password: '',
      postImportUrl,
    }),
  });
  /**
   * Covers both kinds of answer: one that only flags a stored password and one that contains it.
   */
  protected readonly hasPassword = computed(() => {
    const stored = this.credentials.stored();
    return !!(stored?.hasPassword || stored?.password);
  });

  constructor() {
    usePage({ title: 'global.navigation.wordpress_config', image: 'club', backLink: true });
  }

  protected async onNext(): Promise<void> {
    await this.credentials.sending.run(async () => {
      const saving = this.credentials.save(({ urlClub, username, password: typed, postImportUrl }, present) => {
        // A platform that sends the password expects it back; one that does not keeps it when the key is missing.
        const password = typed || present!.password;
        // Spreading an empty or undefined password adds no key at all, so an empty text is not
        // sent in its place.
        return this.apiClubsService.updateCredentials({
          ...{ url: completed(urlClub), username, postImportUrl: completed(postImportUrl) },
          ...(password && { password }),
        });
      });
      // After a failure the WordPress session stays as it was and no success is shown.
      if (!(await attemptWithDialog(this.injector, saving))) return false;
      this.wordpressService.wordpressLogout();
      void openInfoDialog(this.injector, { type: 'sucess-saved-information' });
      return true;
    });
  }
}

/**
 * Falls back to the text as typed where `webAddress` gives null or undefined. This matters for
 * `postImportUrl`, which has no validator in the form group.
 */
const completed = (address: string) => webAddress(address) ?? address;
