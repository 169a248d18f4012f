import { Component, computed, effect, inject, Injector, linkedSignal, untracked } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { ClubSeoRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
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
  protected readonly clubSeo = rxResource({ stream: () => this.apiClubConfigService.getClubSeo() });
  private readonly stored = computed(() => (this.clubSeo.hasValue() ? this.clubSeo.value() : {}));

  protected readonly form = inject(NonNullableFormBuilder).group({
    titleHome: '',
    descriptionHome: '',
    separator: new FormControl<Separator | 'none'>('none', { nonNullable: true }),
    pageEnd: '',
    index: false,
  });
  protected readonly sending = submission(this.form);
  private readonly values = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  /** The stored image's address, the data URL of a new one, or null for none. */
  private readonly image = linkedSignal(() => (this.stored().image ? this.storedImage : null));
  /** A replaced image keeps its address, so its reference is added to get past the browser's cache. */
  protected readonly preview = computed(() =>
    this.image() === this.storedImage ? `${this.storedImage}?v=${this.stored().image}` : this.image(),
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
    effect(() => {
      // A save also changes the value, but must not replace what was typed meanwhile.
      if (this.clubSeo.status() !== 'resolved') return;
      const { titleHome, descriptionHome, separator, pageEnd, index } = this.stored();
      const texts = { titleHome: titleHome ?? '', descriptionHome: descriptionHome ?? '', pageEnd: pageEnd ?? '' };
      untracked(() => this.form.reset({ ...texts, separator: separator || 'none', index: !!index }));
    });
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
      const body = this.body();
      const answer = await firstValueFrom(this.apiClubConfigService.updateClubSeo(body));
      const saved = { ...this.stored(), ...body, image: typeof answer === 'string' ? answer : null };
      this.clubsService.updateDataSeo(saved as ClubSeoRecord);
      this.clubSeo.set(saved);
      showSuccess(this.injector, 'module.club.changes_saved_well');
    }, 'module.club_settings.not_saved_later');
  }

  private body(): Partial<ClubSeoRecord> {
    const { titleHome, descriptionHome, pageEnd, separator, index } = this.form.getRawValue();
    const hasIndex = this.stored().index !== undefined || this.form.controls.index.dirty;
    return {
      titleHome: titleHome || null,
      descriptionHome: descriptionHome || null,
      pageEnd: pageEnd || null,
      separator: separator === 'none' ? null : separator,
      ...(hasIndex && { index }),
      image: this.image(),
    };
  }
}
