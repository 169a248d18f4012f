import { Component, computed, inject, Injector, resource, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import { notSavedKey, savedKey, settled, usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { privacyForm } from './privacy-rules';
import { PrivacySwitchesComponent } from './privacy-switches.component';

/** The privacy switches as a page of their own. */
@Component({
  selector: 'app-user-edit-privacy',
  imports: [LoadStateComponent, PersonHeadingComponent, PrivacySwitchesComponent, ReactiveFormsModule],
  template: `
    <app-person-heading text="global.title.privacity" />
    @if (shown(); as shown) {
      <form [formGroup]="shown.form" (ngSubmit)="save()">
        <app-privacy-switches [user]="shown.user" [form]="shown.form" [submission]="sending" />
      </form>
    } @else {
      <app-load-state [of]="record" />
    }
  `,
})
export class UserEditPrivacyComponent {
  private readonly injector = inject(Injector);
  private readonly switches = viewChild(PrivacySwitchesComponent);

  protected readonly record = resource({ loader: userReader(usePersonPage('global.title.privacity')) });
  protected readonly shown = computed(() => {
    const user = settled(this.record);
    return user && { user, form: privacyForm(user) };
  });
  protected readonly sending = submission(() => this.shown()?.form ?? null);

  protected async save(): Promise<void> {
    let isStored: boolean | undefined;
    const save = async () => (isStored = await this.switches()?.save());
    if (!(await this.sending.run(save, notSavedKey)) || !isStored) return;
    showSuccess(this.injector, savedKey);
    this.record.reload();
  }
}
