import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, tap } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { outcomeAt } from '@core/api-error';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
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
    @if (!id || category.hasValue()) {
      <h1>{{ title | translate }}</h1>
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
  protected readonly title = this.id ? 'module.sponsors.edit_category' : 'module.sponsors.create_category';
  protected readonly sponsorsList = sponsorsList;

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', [Validators.required, notBlank]],
    visible: false,
  });
  protected readonly sending = submission(this.form);
  protected readonly category = rxResource({
    params: () => this.id ?? undefined,
    stream: ({ params: id }) =>
      this.apiSponsorsService
        .getSponsorCategory(id)
        .pipe(tap(({ name, visibility }) => this.form.setValue({ name, visible: visibility }))),
  });

  constructor() {
    usePage({ title: this.title });
  }

  protected async save(): Promise<void> {
    const errorKeys = this.id ? undefined : { unanswered: outcomeAt(sponsorsList) };
    await this.sending.run(async () => {
      // The form does not show the section, which a stored category keeps.
      const sectionId = this.category.value()?.sectionId ?? (-1 as const);
      const body = { ...this.form.getRawValue(), sectionId };
      const api = this.apiSponsorsService;
      await firstValueFrom(this.id ? api.updateSponsorCategory(body, this.id) : api.createSponsorCategory(body));
      await this.sending.goOn(sponsorsList, { queryParams: { saved: 'category' } });
    }, errorKeys);
  }
}
