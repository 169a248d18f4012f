/*
 * A short form for the name and visibility of one category of sponsors, either new or named by the
 * id in the route. The record form fills the controls from the stored category and hands that
 * record back on saving, where its presence chooses between create and update. The template shows
 * the form once the record is ready, and the load state until then. After saving, the user is led
 * to the list of sponsors with a query that says what was saved.
 */
import { Component, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute } from '@angular/router';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { outcomeAt } from '@core/requests/api-error';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { recordForm } from '@shared/forms/record-form';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { sponsorsList } from '../sponsor-texts';

/** Creates a category of sponsors, or edits the one that the route names. */
@Component({
  selector: 'app-sponsor-category-add',
  imports: [AppLinkDirective, FormActionsComponent, FormFields, LoadStateComponent, MatButton, MatSlideToggle],
  template: `
    @if (category.isReady()) {
      <form class="form-grid" [formGroup]="form" (ngSubmit)="save()">
        <app-text-field label="global.common.name" [control]="form.controls.name" />
        <mat-slide-toggle formControlName="visible">{{
          'module.sponsors.visible_on_web' | translate
        }}</mat-slide-toggle>
        <app-form-actions verb="global.button.save" busyText="global.button.saving" [submission]="category.sending">
          <a matButton="outlined" [appLink]="sponsorsList">{{ 'global.button.cancel' | translate }}</a>
        </app-form-actions>
      </form>
    } @else {
      <app-load-state [of]="category" />
    }
  `,
  styleUrl: './editor.scss',
})
export default class SponsorCategoryAddComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  private readonly injector = inject(Injector);

  /**
   * Null for a new category. The title below reads it while it is initialised, so the id has to
   * come first.
   */
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  private readonly title = this.id ? 'module.sponsors.edit_category' : 'module.sponsors.create_category';
  protected readonly sponsorsList = sponsorsList;

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    visible: false,
  });
  protected readonly category = recordForm('sponsor', {
    // Null means that there is nothing to load, and the form starts with its own defaults.
    load: () => (this.id ? this.apiSponsorsService.getSponsorCategory(this.id) : null),
    form: this.form,
    // The record says `visibility` where the form and the requests say `visible`, so the name is
    // changed here.
    values: ({ name, visibility }) => ({ name, visible: visibility }),
  });

  constructor() {
    usePage({ title: this.title });
  }

  protected save(): Promise<void> {
    const api = this.apiSponsorsService;
    return this.category.submit(
      (fields, present) => {
        // `present` is the loaded record, so an update takes both its id and its section from
        // there. A stored section of 0 is sent as 0, because `??` replaces only null and
        // undefined; a category without a section is sent with -1, like a new one.
        if (!present) return api.createSponsorCategory({ ...fields, sectionId: -1 });
        // The form does not show the section, which a stored category keeps.
        return api.updateSponsorCategory({ ...fields, sectionId: present.sectionId ?? -1 }, present.id);
      },
      () => goOn(this.injector, sponsorsList, { queryParams: { saved: 'category' } }),
      this.id ? undefined : { unanswered: outcomeAt(sponsorsList) },
    );
  }
}
