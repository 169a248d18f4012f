import { Component, computed, effect, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { webAddress } from '@core/addresses';
import { WordpressService } from '@core/services/wordpress.service';
import { usePage } from '@layout/use-page';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openInfoDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';

/** The account with which the platform reaches the club's content site. Its password never enters the page. */
@Component({
  selector: 'app-club-config-wordpress',
  imports: [FormActionsComponent, FormFields, LoadStateComponent, TranslatePipe],
  templateUrl: './club-config-wordpress.component.html',
  styleUrl: '../../settings-page.scss',
})
export class ClubConfigWordpressComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly wordpressService = inject(WordpressService);
  private readonly injector = inject(Injector);

  protected readonly credentials = rxResource({ stream: () => this.apiClubsService.getCredentials() });
  protected readonly hasPassword = computed(() => {
    const stored = this.credentials.hasValue() ? this.credentials.value() : null;
    return !!(stored?.hasPassword || stored?.password);
  });

  /** The template makes the password required while none is stored. */
  protected readonly form = inject(NonNullableFormBuilder).group({
    urlClub: ['', [Validators.required, FormValidators.webAddress]],
    username: ['', Validators.required],
    password: '',
    postImportUrl: '',
  });
  protected readonly sending = submission(this.form);

  constructor() {
    usePage({ title: 'global.navigation.wordpress_config', image: 'club', backLink: true });
    effect(() => {
      if (!this.credentials.hasValue()) return;
      const { url, username, postImportUrl } = this.credentials.value();
      this.form.reset({ urlClub: url ?? '', username: username ?? '', postImportUrl: postImportUrl ?? '' });
    });
  }

  protected async onNext(): Promise<void> {
    await this.sending.run(async () => {
      const { urlClub, username, password: typed, postImportUrl: importUrl } = this.form.getRawValue();
      const [url, postImportUrl] = [urlClub, importUrl].map((address) => webAddress(address) ?? address);
      // A platform that sends the password expects it back; one that does not keeps it when the key is missing.
      const password = typed || this.credentials.value()?.password;
      const body = { url, username, postImportUrl, ...(password && { password }) };
      if (!(await attemptWithDialog(this.injector, this.apiClubsService.updateCredentials(body)))) return false;
      this.wordpressService.wordpressLogout();
      // The page may stay open without a reload, and the next save must not bring the former password back.
      this.credentials.update((stored) => ({ ...body, password: stored?.password && password, hasPassword: true }));
      void this.confirm();
      return true;
    });
  }

  private async confirm(): Promise<void> {
    if (await openInfoDialog(this.injector, { type: 'sucess-saved-information' })) this.credentials.reload();
  }
}
