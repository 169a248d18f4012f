import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { notBlank } from '@shared/forms/not-blank';
import { sponsorsList } from '../sponsor-texts';

/** Creates a category of sponsors, or edits the one that the route names. */
@Component({
  selector: 'app-sponsor-category-add',
  imports: [
    AppLinkDirective,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
    TranslatePipe,
  ],
  template: `
    @if (category.isReady()) {
      <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
        <mat-form-field>
          <mat-label>{{ 'global.common.name' | translate }}</mat-label>
          <input matInput formControlName="name" />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
        <mat-slide-toggle formControlName="visible">{{
          'module.sponsors.visible_on_web' | translate
        }}</mat-slide-toggle>
        <app-form-actions busyText="global.button.saving" [submission]="sending">
          <a matButton="outlined" [appLink]="sponsorsList">{{ 'global.button.cancel' | translate }}</a>
        </app-form-actions>
      </form>
    } @else {
      <app-load-state [of]="category" />
    }
  `,
  styleUrl: './editor.scss',
})
export class SponsorCategoryAddComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  private readonly title = this.id ? 'module.sponsors.edit_category' : 'module.sponsors.create_category';
  protected readonly sponsorsList = sponsorsList;

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', [Validators.required, notBlank]],
    visible: false,
  });
  protected readonly category = editedRecord('sponsor', {
    load: () => (this.id ? this.apiSponsorsService.getSponsorCategory(this.id) : null),
    fill: ({ name, visibility }) => this.form.setValue({ name, visible: visibility }),
    body: () => this.form.getRawValue(),
  });
  protected readonly sending = submission(this.form);

  constructor() {
    usePage({ title: this.title });
  }

  protected async save(): Promise<void> {
    const errorKeys = this.id ? undefined : { unanswered: outcomeAt(sponsorsList) };
    await this.sending.run(async () => {
      if (this.id) await this.update(this.id);
      else
        await firstValueFrom(
          this.apiSponsorsService.createSponsorCategory({ ...this.form.getRawValue(), sectionId: -1 }),
        );
      await this.sending.goOn(sponsorsList, { queryParams: { saved: 'category' } });
    }, errorKeys);
  }

  private async update(id: Id): Promise<void> {
    // The form does not show the section, which a stored category keeps.
    const { name, visibility: visible, sectionId } = await this.category.present();
    const body = { ...this.category.onTopOf({ name, visible }), sectionId: sectionId ?? (-1 as const) };
    await firstValueFrom(this.apiSponsorsService.updateSponsorCategory(body, id));
  }
}
