/*
 * Edits the titles, description, separator, indexing choice and image that the club's site gives
 * to search engines and link previews. One record form loads the settings, fills both the form
 * group and the image signal, and sends them back together. While the user types, `sample` and
 * `preview` are derived from those two sources. Choosing or deleting an image changes only the
 * local state, and the server learns of it in `saveConfig`.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { map } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { ClubSeoRecord } from '@core/records';
import { isIndexed } from '@core/records/clubs';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { withSignals } from '@shared/forms/record-editor';
import { recordForm } from '@shared/forms/record-form';
import { ImageCardComponent } from '../../image-card.component';

type Separator = NonNullable<ClubSeoRecord['separator']>;

/** What search engines and link previews show of the club's site. */
@Component({
  selector: 'app-club-config-seo',
  imports: [
    FormActionsComponent,
    FormFields,
    ImageCardComponent,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MatSlideToggle,
  ],
  templateUrl: './club-config-seo.component.html',
  styleUrls: ['../../settings-page.scss', './club-config-seo.component.scss'],
})
export default class ClubConfigSeoComponent {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly clubsService = inject(ClubsService);
  private readonly storedImage = inject(ImagesService).seoImage();
  private readonly injector = inject(Injector);

  protected readonly separators: Separator[] = ['|', '-', '*', '/', '#', ':', '·'];
  /**
   * 'none' exists only in the form, as a select needs a value for having no separator. It is
   * turned into null on saving.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    titleHome: '',
    descriptionHome: '',
    separator: new FormControl<Separator | 'none'>('none', { nonNullable: true }),
    pageEnd: '',
    index: false,
  });
  /** The reference of the stored image, or the data URL of a new one. */
  private readonly image = signal<{ id: string | null }>({ id: null });
  /**
   * The image has no form control, so `withSignals` joins its signal to the group, and it is
   * filled and submitted along with the text fields.
   */
  protected readonly clubSeo = recordForm('club', {
    load: () => this.apiClubConfigService.getClubSeo(true).pipe(map((seo) => ({ seo }))),
    form: withSignals(this.form, { image: this.image }),
    values: ({ seo }) => ({
      titleHome: seo.titleHome,
      descriptionHome: seo.descriptionHome,
      separator: seo.separator,
      pageEnd: seo.pageEnd,
      index: isIndexed(seo),
      image: { id: seo.image ?? null },
    }),
    labels: { image: 'global.common.image' },
  });
  /**
   * `valueChanges` is silent until something changes, so the current value is given as the start.
   * As a signal it lets `sample` follow the typing.
   */
  private readonly values = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  /** A replaced image keeps its address, so its reference is added to get past the browser's cache. */
  protected readonly preview = computed(() => {
    // Three cases: null means no image and stays null, a data URL is shown as it is, and a
    // reference such as a1 gives the stored address followed by ?v=a1.
    const { id } = this.image();
    return !id || isNew(id) ? id : `${this.storedImage}?v=${id}`;
  });
  /** The end of a page title as it will really read, defaults included. */
  protected readonly sample = computed(() => {
    // With 'none' and an empty ending, the sample shows a hyphen and the club's public name.
    const { separator, pageEnd } = this.values();
    return {
      separator: separator === 'none' ? '-' : separator,
      pageEnd: pageEnd || this.clubsService.getClubPublicName(),
    };
  });

  constructor() {
    usePage({ title: 'global.title.seo_config' });
  }

  protected async addImage(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg'],
      maxSize: 5 * 1024 * 1024,
      title: 'module.shared.files_import.select_file',
      message: 'module.shared.files_import.select_image_size_message',
    });
    // Closing the dialog without a file leaves the image and the form as they were.
    if (file) this.changeImage(file.base64);
  }

  protected deleteImage(): void {
    this.changeImage(null);
  }

  private changeImage(id: string | null): void {
    this.image.set({ id });
    // Setting a signal does not touch the form's state, so the change has to be marked by hand.
    this.form.markAsDirty();
  }

  protected saveConfig(): Promise<void> {
    // Emptied texts are sent as null. The image goes out as null when deleted, as the data URL
    // when new, and as the stored address when unchanged, since the reference in `id` is not what
    // the server is given. If a club without a stored choice counts as indexed and the switch is
    // still on, `index` is undefined; once switched off, false is sent.
    return this.clubSeo.submit(
      ({ titleHome, descriptionHome, pageEnd, separator, index, image: { id } }, present) =>
        this.apiClubConfigService.updateClubSeo({
          titleHome: titleHome || null,
          descriptionHome: descriptionHome || null,
          pageEnd: pageEnd || null,
          separator: separator === 'none' ? null : separator,
          // A club that has never chosen stays without a choice.
          index: index === isIndexed(present!.seo) ? (present!.seo.index ?? undefined) : index,
          image: !id || isNew(id) ? id : this.storedImage,
        }),
      () => showSuccess(this.injector, 'module.club.changes_saved_well'),
      'module.club_settings.not_saved_later',
    );
  }
}

/**
 * Tells a freshly chosen image from the reference of a stored one. As a constant below the class
 * it is not ready while the class is being defined, so only code that runs later, such as the
 * methods and computed signals, may call it.
 */
const isNew = (image: string) => image.startsWith('data:');
