/*
 * A form for one sponsor that serves both creation and editing. The id in the route decides which,
 * and the title, the loading, the list of categories and the request all follow from it. The
 * record form fills the fields from the stored sponsor, and a picked logo goes through `setImage`,
 * which feeds both the preview and the form. On saving, the fields go out as a create or an
 * update, and the user is led to the list of sponsors with a query that says what was saved.
 */
import { Component, inject, Injector, resource, signal } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { withScheme } from '@core/addresses';
import { outcomeAt } from '@core/requests/api-error';
import { usePage } from '@layout/use-page';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { goOn } from '@shared/forms/go-on';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { injectSponsorTexts, sponsorsList } from '../sponsor-texts';

/** Creates a sponsor, or edits the one that the route names. */
@Component({
  selector: 'app-sponsor-add',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    FormActionsComponent,
    FormFields,
    IconButtonComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatButton,
    SelectFieldComponent,
  ],
  templateUrl: './sponsor-add.component.html',
  styleUrl: './editor.scss',
})
export default class SponsorAddComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  private readonly injector = inject(Injector);

  /**
   * Null for a new sponsor. The fields below read it while they are initialised, so it has to stay
   * above them.
   */
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  private readonly title = injectSponsorTexts()[this.id ? 'edit' : 'create'];
  protected readonly sponsorsList = sponsorsList;

  /**
   * Made from the id alone, so the logo can be shown before the record has loaded.
   */
  private readonly storedImage = this.id ? this.apiSponsorsService.getSponsorImage(this.id) : '';
  /** The source of the logo shown. */
  protected readonly image = signal(this.storedImage);
  /**
   * A disabled control takes no part in validation, so the required category does not keep an
   * edited sponsor from being saved.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    url: ['', FormValidators.link],
    img: ['', Validators.required],
    category: [{ value: '', disabled: !!this.id }, Validators.required],
  });
  protected readonly sponsor = recordForm('sponsor', {
    load: () => (this.id ? this.apiSponsorsService.getSponsor(this.id) : null),
    form: this.form,
    // A logo is stored even if the record does not name it.
    values: ({ name, url, img }) => ({ name, url, img: img || this.storedImage }),
    onlyNew: ['category'],
  });
  /** Only a new sponsor chooses its category. */
  protected readonly categories = resource({
    // An edited sponsor cannot change its category, so no list is requested for it.
    loader: async () => (this.id ? [] : this.apiSponsorsService.getSponsorTable()),
  });

  constructor() {
    usePage({ title: this.title });
  }

  /**
   * False while the list is still loading, and for a category that is not in it.
   */
  protected isCategoryHidden(): boolean {
    const { value } = this.form.controls.category;
    return !!this.categories.value()?.some(({ id, visibility }) => id === value && !visibility);
  }

  protected async chooseImage(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_image_message',
    });
    // Without a file the logo and the form stay as they were.
    if (file) this.setImage(file.base64);
  }

  /**
   * The preview and the control hold the image separately, so both are set. `setValue` does not
   * make a form dirty, so this is done by hand; otherwise a new logo alone would not count as a
   * change.
   */
  protected setImage(image: string): void {
    this.image.set(image);
    this.form.controls.img.setValue(image);
    this.form.markAsDirty();
  }

  protected save(): Promise<void> {
    const api = this.apiSponsorsService;
    return this.sponsor.submit(
      ({ name, url, img, category }) => {
        // An update sends -1 as the category, since the control is disabled for a stored sponsor;
        // a new one sends the category chosen.
        const fields = { name, url: withScheme(url), img };
        return this.id
          ? api.updateSponsor({ ...fields, category: -1 }, this.id)
          : api.createSponsor({ ...fields, category });
      },
      () => goOn(this.injector, sponsorsList, { queryParams: { saved: 'sponsor' } }),
      this.id ? undefined : { unanswered: outcomeAt(sponsorsList) },
    );
  }
}
