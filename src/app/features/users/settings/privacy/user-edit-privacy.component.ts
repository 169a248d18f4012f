import { Component, inject, Injector } from '@angular/core';
import { showSuccess } from '@shared/feedback/attempt';
import { submission } from '@shared/forms/submission';
import { notSavedKey, savedKey, usePersonPage } from '../../person/person';
import { PrivacySwitchesComponent } from './privacy-switches.component';

/** The privacy switches as a page of their own. */
@Component({
  selector: 'app-user-edit-privacy',
  imports: [PrivacySwitchesComponent],
  template:
    '<form (submit)="$event.preventDefault(); submit(switches)"><app-privacy-switches #switches [submission]="sending" /></form>',
})
export class UserEditPrivacyComponent {
  private readonly injector = inject(Injector);

  protected readonly sending = submission();

  constructor() {
    usePersonPage();
  }

  protected async submit(switches: PrivacySwitchesComponent): Promise<void> {
    await this.sending.run(async () => {
      if (await switches.save()) showSuccess(this.injector, savedKey);
    }, notSavedKey);
  }
}
