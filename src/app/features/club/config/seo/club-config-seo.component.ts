import { Component, computed, inject, Injector, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { ClubSeoRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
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
    TranslatePipe,
  ],
  templateUrl: './club-config-seo.component.html',
  styleUrls: ['../../settings-page.scss', './club-config-seo.component.scss'],
})
export class ClubConfigSeoComponent {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly clubsService = inject(ClubsService);
  private readonly storedImage = inject(ImagesService).seoImage();
  private readonly injector = inject(Injector);

  protected readonly separators: Separator[] = ['|', '-', '*', '/', '#', ':', '·'];
  protected readonly form = inject(NonNullableFormBuilder).group({
    titleHome: '',
    descriptionHome: '',
    separator: new FormControl<Separator | 'none'>('none', { nonNullable: true }),
    pageEnd: '',
    index: false,
  });
  protected readonly clubSeo = editedRecord('club', {
    load: () => this.apiClubConfigService.getClubSeo(true).pipe(map((seo) => ({ image: null, ...seo }))),
    fill: ({ titleHome, descriptionHome, separator, pageEnd, index }) =>
      this.form.reset({
        titleHome: titleHome ?? '',
        descriptionHome: descriptionHome ?? '',
        separator: separator || 'none',
        pageEnd: pageEnd ?? '',
        index: !!index,
      }),
    body: () => this.body(),
  });
  protected readonly sending = submission(this.form);
  private readonly values = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  /** The stored image's address, the data URL of a new one, or null for none. */
  private readonly image = linkedSignal(() => (this.clubSeo.stored()?.image ? this.storedImage : null));
  /** A replaced image keeps its address, so its reference is added to get past the browser's cache. */
  protected readonly preview = computed(() =>
    this.image() === this.storedImage ? `${this.storedImage}?v=${this.clubSeo.stored()?.image}` : this.image(),
  );
  /** The end of a page title as it will really read, defaults included. */
  protected readonly sample = computed(() => {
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
    if (file) this.image.set(file.base64);
  }

  protected deleteImage(): void {
    this.image.set(null);
  }

  protected async saveConfig(): Promise<void> {
    await this.sending.run(async () => {
      const changes = this.clubSeo.changes();
      if (Object.keys(changes).length) await firstValueFrom(this.apiClubConfigService.updateClubSeo(changes));
      this.clubSeo.reopen();
      showSuccess(this.injector, 'module.club.changes_saved_well');
    }, 'module.club_settings.not_saved_later');
  }

  private body(): Partial<ClubSeoRecord> {
    const { titleHome, descriptionHome, pageEnd, separator, index } = this.form.getRawValue();
    return {
      titleHome: titleHome || null,
      descriptionHome: descriptionHome || null,
      pageEnd: pageEnd || null,
      separator: separator === 'none' ? null : separator,
      index,
      image: this.image(),
    };
  }
}
