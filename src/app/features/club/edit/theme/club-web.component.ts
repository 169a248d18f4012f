/*
 * Edits the club's colours, fonts and images, and shows colours and fonts across the application
 * before they are saved. Colours and fonts live in the `ThemePreview` signal and images in a
 * signal here; the record form reads the two as one flat record and splits its values between them
 * again. A load hands the stored styles to the preview first, because picks do not reach the
 * application until it has them. A save sends all fields in one request and then makes the result
 * the preview's new base.
 */
import { Component, computed, DestroyRef, DOCUMENT, EnvironmentInjector, inject, signal } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { forkJoin, tap } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ColourPickerComponent } from '@shared/forms/colour-picker.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { ImageCardComponent } from '../../image-card.component';
import { FontSampleDirective } from './font-sample.directive';
import { completeTheme, encodeHSLColor, fixColors, formatHSLColor, isHex, themeColours } from './theme-colours';
import type { ThemeColour } from './theme-colours';
import { fontPicker } from './theme-fonts';
import { imageSections, imagesOf } from './theme-images';
import type { ThemeImageName, ThemeImages } from './theme-images';
import { ThemePreview } from './theme-preview.service';

const fonts = [
  { field: 'fontGeneral', label: 'global.common.general' },
  { field: 'fontMain', label: 'global.common.titles' },
] as const;
/**
 * Ten colours, two fonts and thirteen images in one list, from which the form takes the label of
 * each field.
 */
const fields = [...themeColours.flat(), ...fonts, ...imageSections.flatMap(({ images }) => images)];

/** The club's colours, fonts and images. */
@Component({
  selector: 'app-club-web',
  imports: [
    ColourPickerComponent,
    FontSampleDirective,
    FormActionsComponent,
    FormFields,
    ImageCardComponent,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MatTooltip,
  ],
  templateUrl: './club-web.component.html',
  styleUrls: ['../../settings-page.scss', './club-web.component.scss'],
  providers: [ThemePreview],
})
export default class ClubWebComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly preview = inject(ThemePreview);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);
  /** A save may end after the page has closed, so its outcome is shown through an injector that outlives the page. */
  private readonly injector = inject(EnvironmentInjector);
  private readonly clubsService = inject(ClubsService);
  private readonly clubId = this.clubsService.getClubId();

  protected readonly themeColours = themeColours;
  protected readonly fixColors = fixColors;
  protected readonly isHex = isHex;
  protected readonly fontPicker = fontPicker;
  protected readonly fonts = fonts;
  protected readonly imageSections = imageSections;

  protected readonly theme = this.preview.theme;
  /**
   * Both the picture on a card and the address sent for an unchanged image come from here.
   */
  private readonly imageAddresses = computed(() => this.imagesService.getLatestImagesFromClub());
  /**
   * Starts with an empty id under each image name, so `patchValue` can tell images from styles by
   * these keys even before the first load.
   */
  private readonly images = signal<ThemeImages>(imagesOf({}));
  protected readonly design = recordForm('club', {
    load: () =>
      forkJoin({
        styles: this.apiClubsService.getWebDessign(this.clubId),
        images: this.apiClubsService.getImagesFromClub(this.clubId, true),
      }).pipe(tap(({ styles }) => this.preview.keep(styles))),
    form: {
      getRawValue: () => ({ ...this.theme(), ...this.images() }),
      patchValue: (values) => {
        // The keys decide where a value goes: "favicon" is in the images signal, "linkColor" is
        // not.
        const isImage = ([name]: [string, unknown]) => name in this.images();
        const entries = Object.entries(values);
        // Merged over the present images, so a patch with only some of them leaves the rest alone.
        this.images.update((images) => ({ ...images, ...Object.fromEntries(entries.filter(isImage)) }));
        // The styles go in one pick, which dresses the application once instead of once per field.
        this.preview.pick(Object.fromEntries(entries.filter((entry) => !isImage(entry))));
      },
    },
    // Gaps are filled here, so the form holds a value for each field even if the club has stored
    // few styles or no images.
    values: ({ styles, images }) => ({ ...completeTheme(styles), ...imagesOf(images ?? {}) }),
    labels: Object.fromEntries(fields.map(({ field, label }) => [field, label])),
  });

  constructor() {
    usePage({ title: 'global.title.personalization' });
  }

  /**
   * Gives the colour as CSS text: "#ffffff" of a text colour passes unchanged, while a stored
   * "220,90,56" becomes "hsl(220,90%,56%)".
   */
  protected colourOf(field: ThemeColour['field']): string {
    return isHex(field) ? this.theme()[field] : encodeHSLColor(this.theme()[field]);
  }

  /**
   * The reverse of `colourOf`: "hsl(220, 90%, 56%)" picked for `linkColor` is kept as "220,90,56",
   * and a text colour is kept as it was typed.
   */
  protected selectColor(field: ThemeColour['field'], text: string): void {
    this.preview.pick({ [field]: isHex(field) ? text : formatHSLColor(text) });
  }

  protected selectFont(field: 'fontGeneral' | 'fontMain', font: number): void {
    this.preview.pick({ [field]: font });
  }

  /**
   * Reads the images signal, so the card follows an added, removed or reloaded image.
   */
  protected imageOf(field: ThemeImageName): string {
    return this.addressOf(field, this.images()[field].id);
  }

  protected async addImage(field: ThemeImageName): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_file_message',
    });
    // Closing the dialog without a file changes nothing. The new image stays in this signal until
    // the form is saved.
    if (file) this.images.update((images) => ({ ...images, [field]: { id: file.base64 } }));
  }

  /**
   * An empty id means no image: `addressOf` then returns "" and not the stored address, so the
   * card empties at once and the save sends "".
   */
  protected deleteImage(field: ThemeImageName): void {
    this.images.update((images) => ({ ...images, [field]: { id: '' } }));
  }

  protected async submitTheme(event: Event): Promise<void> {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    await this.design.sending.run(() => attemptWithDialog(this.injector, this.save()));
  }

  private async save(): Promise<void> {
    const styles = await this.design.save((values) => {
      const images = Object.keys(this.images()) as ThemeImageName[];
      // The form knows a stored image by its reference, but the request carries addresses: an
      // unchanged image goes out as its present address, a new one as its data URL and a removed
      // one as "".
      const addresses = images.map((field) => [field, this.addressOf(field, values[field].id)]);
      return this.apiClubsService.setWebDessign({ ...values, ...Object.fromEntries(addresses) }, this.clubId);
    });
    // The result wins over the shown theme, which fills whatever the result lacks. Later picks are
    // compared with this base, and closing the editor returns to it.
    this.preview.keep({ ...this.theme(), ...styles });
    showSuccess(this.injector, 'module.club.changes_saved_well');
    // If the page has closed meanwhile, scrolling would move whatever page is open now.
    if (!this.destroyRef.destroyed) this.document.defaultView?.scrollTo({ top: 0, behavior: 'smooth' });
  }

  /** An image is known by its reference, a new one by its data URL. */
  private addressOf(field: ThemeImageName, image: string): string {
    return !image || image.startsWith('data:') ? image : this.imageAddresses()[field];
  }
}
