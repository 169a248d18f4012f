import { Component, inject, resource, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { webAddress } from '@core/addresses';
import { outcomeAt } from '@core/api-error';
import type { ClubRecord, FileText, LanguageRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';
import { ClubLogoFieldComponent } from './club-logo-field.component';
import type { ClubRow } from './club-row';

const optional = (value?: string | null) => new FormControl(value ?? null);

/** Creates a club, or edits the basic data and the transparent logo of one. */
@Component({
  selector: 'app-sadmin-clubdata',
  imports: [
    ClubLogoFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    MatOption,
    MatSelect,
    MatTooltip,
    TranslatePipe,
  ],
  templateUrl: './sadmin-clubdata.component.html',
  styleUrl: './sadmin-clubdata.component.scss',
})
export class SadminClubdataComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly imagesService = inject(ImagesService);
  private readonly dialogRef = inject<MatDialogRef<unknown, ClubRecord>>(MatDialogRef);
  /** This is null for a new club. */
  protected readonly club = inject<ClubRow | null>(MAT_DIALOG_DATA);

  protected readonly dataForm = new FormGroup({
    name: new FormControl(this.club?.editableName ?? '', {
      nonNullable: true,
      validators: [Validators.required, notBlank],
    }),
    sportCode: optional(),
    febName: optional(this.club?.febName),
    clubUrl: new FormControl(this.club?.clubUrl ?? null, FormValidators.webAddress),
    language: new FormControl<LanguageRecord | null>(null, Validators.required),
    seasonType: new FormControl('SAP', { nonNullable: true, validators: Validators.required }),
    appUrlIos: optional(this.club?.appUrlIos),
    appUrlAndroid: optional(this.club?.appUrlAndroid),
    project: optional(this.club?.project),
    appStatus: new FormControl(this.club?.appStatus ?? false, { nonNullable: true }),
  });
  protected readonly newLogo = signal<FileText | null>(null);
  protected readonly sending = submission(this.dataForm);

  /** The options of the fields that only a new club has. */
  protected readonly choices = resource({
    params: () => (this.club ? undefined : {}),
    loader: async () => {
      const [languages, seasonTypes, sports] = await Promise.all([
        firstValueFrom(this.apiClubConfigService.getLanguages()),
        firstValueFrom(this.apiSeasonsService.getSeasonTypes()),
        firstValueFrom(this.apiSectionsService.getAllSports()),
      ]);
      return { languages, seasonTypes, sports };
    },
  });

  constructor() {
    if (!this.club) return;
    this.clubEditService.setClub(this.club);
    const { sportCode, language, seasonType } = this.dataForm.controls;
    for (const control of [sportCode, language, seasonType]) control.disable();
  }

  protected async submit(): Promise<void> {
    const errorKeys = this.club ? undefined : { unanswered: outcomeAt('/admin/sadmin') };
    await this.sending.run(
      async () => this.dialogRef.close(await (this.club ? this.edit(this.club) : this.create())),
      errorKeys,
    );
  }

  protected languageName({ code, region }: LanguageRecord): string {
    return `global.languages.${region ? `${code}-${region}` : code}`;
  }

  private async edit({ id }: ClubRow): Promise<ClubRecord> {
    this.clubEditService.saveClubSettings({ id, ...this.values() });
    const club = await this.clubEditService.updateClub();
    const clubTransparent = this.newLogo() ?? this.imagesService.getUrlImagesFromClub(club.id).clubTransparent;
    await firstValueFrom(this.apiClubsService.setWebDessign({ clubTransparent }, club.id));
    return club;
  }

  private create(): Promise<ClubRecord> {
    const { language, ...values } = this.values();
    const given = Object.fromEntries(Object.entries(values).filter(([, value]) => value !== null));
    return this.apiClubsService.createClub({
      ...given,
      name: this.dataForm.controls.name.value,
      languageCode: language?.code,
      languageRegion: language?.region,
    });
  }

  /** Returns the enabled fields, without an empty federation name. */
  private values() {
    const { febName, clubUrl: typed, ...values } = this.dataForm.value;
    // The platform finds the club of a site by this address, and pages are appended to it.
    const clubUrl = webAddress(typed)?.replace(/\/+$/, '') ?? typed;
    return { ...values, clubUrl, ...(febName && { febName }) };
  }
}
