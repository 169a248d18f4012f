import { Component, effect, ElementRef, inject, resource, signal, viewChild } from '@angular/core';
import type { Injector } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { ClubRecord, FileText, LanguageRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { focusInvalid } from '@shared/forms/focus-invalid';
import { ClubLogoFieldComponent } from './club-logo-field.component';
import type { ClubRow } from './club-row';

const optional = (value?: string | null) => new FormControl(value ?? null);

/** Creates a club, or edits the basic data and the transparent logo of one. */
@Component({
  selector: 'app-sadmin-clubdata',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    ClubLogoFieldComponent,
    DialogFrameComponent,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MatTooltip,
    ReactiveFormsModule,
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
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly imagesService = inject(ImagesService);
  private readonly dialogRef = inject<MatDialogRef<unknown, ClubRecord>>(MatDialogRef);
  /** None for a new club. */
  protected readonly club = inject<ClubRow | null>(MAT_DIALOG_DATA);

  protected readonly dataForm = new FormGroup({
    name: new FormControl(this.club?.editableName ?? '', { nonNullable: true, validators: Validators.required }),
    sportCode: optional(),
    febName: optional(this.club?.febName),
    clubUrl: optional(this.club?.clubUrl),
    language: new FormControl<LanguageRecord | null>(null, Validators.required),
    seasonType: new FormControl('SAP', { nonNullable: true, validators: Validators.required }),
    appUrlIos: optional(this.club?.appUrlIos),
    appUrlAndroid: optional(this.club?.appUrlAndroid),
    project: optional(this.club?.project),
    appStatus: new FormControl(this.club?.appStatus ?? false, { nonNullable: true }),
  });
  protected readonly newLogo = signal<FileText | null>(null);
  protected readonly isSaving = signal(false);
  protected readonly hasFailed = signal(false);

  /** What only a new club is asked. */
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

  private readonly nameField = viewChild<ElementRef<HTMLElement>>('name');

  constructor() {
    // When the choices take their time, the form comes too late for the dialog to give it the focus.
    effect(() => this.nameField()?.nativeElement.focus());
    if (!this.club) return;
    this.clubEditService.setClub(this.club);
    const { sportCode, language, seasonType } = this.dataForm.controls;
    for (const control of [sportCode, language, seasonType]) control.disable();
  }

  /** Answers the saved club, or nothing when the person gives up. */
  static open(injector: Injector, club: ClubRow | null = null): Promise<ClubRecord | undefined> {
    const more = { injector };
    const dialog = openDialog<typeof club, ClubRecord>(injector, SadminClubdataComponent, club, 'modal-md', more);
    return firstValueFrom(dialog.afterClosed());
  }

  protected async submit(): Promise<void> {
    if (this.dataForm.invalid) focusInvalid(this.element);
    if (this.dataForm.invalid || this.isSaving()) return;
    this.isSaving.set(true);
    this.hasFailed.set(false);
    try {
      this.dialogRef.close(await (this.club ? this.edit(this.club) : this.create()));
    } catch {
      this.hasFailed.set(true);
    } finally {
      this.isSaving.set(false);
    }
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
      languageCode: language?.code,
      languageRegion: language?.region,
    });
  }

  /** Of the fields that the form has; the federation's name only when there is one. */
  private values() {
    const { febName, ...values } = this.dataForm.value;
    return { ...values, ...(febName && { febName }) };
  }
}
