/*
 * Gives the privacy switches a page with a form and a submission of its own. Both are created here
 * and passed down, while the child loads the record, fills the form and knows how to store it.
 * Submitting runs the child's `save` inside `sending`.
 */
import { Component, inject, Injector, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { showSuccess } from '@shared/feedback/attempt';
import { submission } from '@shared/forms/submission';
import { notSavedKey, savedKey, usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { privacyForm } from './privacy-rules';
import { PrivacySwitchesComponent } from './privacy-switches.component';

/** The privacy switches as a page of their own. */
@Component({
  selector: 'app-user-edit-privacy',
  imports: [PersonHeadingComponent, PrivacySwitchesComponent, ReactiveFormsModule],
  template: `
    <app-person-heading text="global.title.privacity" />
    <form [formGroup]="form" (ngSubmit)="save()">
      <app-privacy-switches [form]="form" [submission]="sending" />
    </form>
  `,
})
export default class UserEditPrivacyComponent {
  private readonly injector = inject(Injector);
  private readonly switches = viewChild.required(PrivacySwitchesComponent);

  protected readonly form = privacyForm();
  protected readonly sending = submission(this.form);

  constructor() {
    usePersonPage('global.title.privacity');
  }

  protected async save(): Promise<void> {
    let isStored = false;
    // The child returns false, without throwing, if nothing can be saved. `isStored` carries that
    // answer out of the closure, as the result of `run` alone would not tell it apart from a real
    // save, and the success message would appear for nothing.
    const save = async () => (isStored = await this.switches().save());
    if ((await this.sending.run(save, notSavedKey)) && isStored) showSuccess(this.injector, savedKey);
  }
}
