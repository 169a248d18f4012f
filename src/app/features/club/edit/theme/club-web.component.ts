import {
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  EnvironmentInjector,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, tap } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ColourPickerComponent } from '@shared/forms/colour-picker.component';
import { changedFields } from '@shared/forms/changes';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { ImageCardComponent } from '../../image-card.component';
import { FontSampleDirective } from './font-sample.directive';
import { encodeHSLColor, fixColors, formatHSLColor, isHex, themeColours } from './theme-colours';
import type { ThemeColour } from './theme-colours';
import { fontPicker } from './theme-fonts';
import { imageSections } from './theme-images';
import type { ImageChanges, ThemeImageName } from './theme-images';
import { ThemePreview } from './theme-preview.service';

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
    TranslatePipe,
  ],
  templateUrl: './club-web.component.html',
  styleUrls: ['../../settings-page.scss', './club-web.component.scss'],
  providers: [ThemePreview],
})
export class ClubWebComponent {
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
  protected readonly fonts = [
    { field: 'fontGeneral', label: 'global.common.general' },
    { field: 'fontMain', label: 'global.common.titles' },
  ] as const;
  protected readonly imageSections = imageSections;

  protected readonly theme = this.preview.theme;
  private readonly imageAddresses = computed(() => this.imagesService.getLatestImagesFromClub());
  private readonly imageChanges = signal<ImageChanges>({});
  /** Images that were just stored, until they have their new addresses. */
  private readonly sentImages = linkedSignal<unknown, ImageChanges>({
    source: this.imageAddresses,
    computation: () => ({}),
  });
  protected readonly sending = submission(
    () => this.preview.isChanged() || Object.keys(this.imageChanges()).length > 0,
  );

  protected readonly loading = rxResource({
    stream: () =>
      forkJoin([this.apiClubsService.getWebDessign(this.clubId), this.apiClubsService.readHeldClub()]).pipe(
        tap(([styles]) => this.preview.start(styles)),
      ),
  });

  constructor() {
    usePage({ title: 'global.title.personalization' });
  }

  protected colourOf(field: ThemeColour['field']): string {
    return isHex(field) ? this.theme()[field] : encodeHSLColor(this.theme()[field]);
  }

  protected selectColor(field: ThemeColour['field'], text: string): void {
    this.preview.pick({ [field]: isHex(field) ? text : formatHSLColor(text) });
  }

  protected selectFont(field: 'fontGeneral' | 'fontMain', font: number): void {
    this.preview.pick({ [field]: font });
  }

  protected imageOf(field: ThemeImageName): string {
    const stored = this.clubsService.getClubData()?.clubImages?.[field] ? this.imageAddresses()[field] : '';
    return this.imageChanges()[field] ?? this.sentImages()[field] ?? stored;
  }

  protected async addImage(field: ThemeImageName): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_file_message',
    });
    if (file) this.imageChanges.update((changes) => ({ ...changes, [field]: file.base64 }));
  }

  protected deleteImage(field: ThemeImageName): void {
    this.imageChanges.update((changes) => ({ ...changes, [field]: '' }));
  }

  protected async submitTheme(event: Event): Promise<void> {
    event.preventDefault();
    await this.sending.run(() => attemptWithDialog(this.injector, this.save()));
  }

  private async save(): Promise<void> {
    const [theme, images] = [this.theme(), this.imageChanges()];
    const changes = { ...this.preview.changes(), ...images };
    if (Object.keys(changes).length) {
      const saved = await firstValueFrom(this.apiClubsService.setWebDessign(changes, this.clubId));
      this.preview.keep({ ...theme, ...saved }, theme);
      this.sentImages.set(images);
      // What was chosen during the save stays to be saved.
      this.imageChanges.update((all) => changedFields(images, all));
    }
    showSuccess(this.injector, 'module.club.changes_saved_well');
    if (!this.destroyRef.destroyed) this.document.defaultView?.scrollTo({ top: 0, behavior: 'smooth' });
  }
}
