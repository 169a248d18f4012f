import { Component, computed, inject, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, from } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { webAddress } from '@core/addresses';
import { outcomeAt } from '@core/requests/api-error';
import type { ClubRecord, FileText, Id, LanguageRecord } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { editedRecord } from '@shared/forms/edited-record';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';
import { ClubLogoFieldComponent } from './club-logo-field.component';

const optional = () => new FormControl<string | null>(null);

/** Creates a club, or edits the basic data and the transparent logo of one. */
@Component({
  selector: 'app-sadmin-clubdata',
  imports: [
    AlertsComponent,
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
  private readonly dialogRef = inject<MatDialogRef<unknown, ClubRecord>>(MatDialogRef);
  /** The id of the opened club. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  protected readonly dataForm = new FormGroup({
    name: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, notBlank],
    }),
    sportCode: optional(),
    febName: optional(),
    clubUrl: new FormControl<string | null>(null, FormValidators.webAddress),
    language: new FormControl<LanguageRecord | null>(null, Validators.required),
    seasonType: new FormControl('SAP', { nonNullable: true, validators: Validators.required }),
    appUrlIos: optional(),
    appUrlAndroid: optional(),
    project: optional(),
    appStatus: new FormControl(false, { nonNullable: true }),
  });
  private readonly typed = toSignal(this.dataForm.valueChanges, { initialValue: this.dataForm.value });
  /** Whether only the members of the club can find it. */
  protected readonly isHidden = computed(() => !this.typed().clubUrl && !this.typed().appStatus);
  protected readonly club = editedRecord('club', {
    load: () => (this.id ? from(this.apiClubsService.getClub(this.id)) : null),
    fill: ({ editableName, name, febName, clubUrl, appUrlIos, appUrlAndroid, project, appStatus }) =>
      this.dataForm.patchValue({
        ...{ clubUrl, appUrlIos, appUrlAndroid, project, appStatus, febName },
        name: editableName || name || febName || '',
      }),
    body: () => this.values(),
  });
  protected readonly newLogo = signal<FileText | null>(null);
  protected readonly sending = submission(this.dataForm);

  /** The options of the fields that only a new club has. */
  protected readonly choices = resource({
    params: () => (this.id ? undefined : {}),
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
    if (!this.id) return;
    const { sportCode, language, seasonType } = this.dataForm.controls;
    for (const control of [sportCode, language, seasonType]) control.disable();
  }

  protected async submit(): Promise<void> {
    const errorKeys = this.id ? undefined : { unanswered: outcomeAt('/admin/sadmin') };
    await this.sending.run(
      async () => this.dialogRef.close(await (this.id ? this.edit(this.id) : this.create())),
      errorKeys,
    );
  }

  protected languageName({ code, region }: LanguageRecord): string {
    return `global.languages.${region ? `${code}-${region}` : code}`;
  }

  private async edit(id: Id): Promise<ClubRecord> {
    const changes = this.club.changes();
    const hasChanges = Object.keys(changes).length > 0;
    this.clubEditService.saveClubSettings({ id, ...changes });
    const club = hasChanges ? await this.clubEditService.updateClub() : this.club.stored()!;
    const clubTransparent = this.newLogo();
    if (clubTransparent !== null) await firstValueFrom(this.apiClubsService.setWebDessign({ clubTransparent }, id));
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
