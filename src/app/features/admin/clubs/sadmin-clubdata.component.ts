/*
 * Backs the dialog that creates a club or edits an existing one; the id in the dialog data decides
 * which. When editing, the club is loaded into the form, and saving sends the basic data first and
 * then the logo, if that was changed. When creating, the lists of languages, season types and
 * sports are loaded for the fields that only a new club has. Both ways end by closing the dialog
 * with the saved club, which is what its openers wait for.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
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
import { ClubEditService, publicNameOf } from '@features/club/shared/club-edit.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { withSignals } from '@shared/forms/record-editor';
import { recordForm } from '@shared/forms/record-form';
import { ClubLogoFieldComponent } from './club-logo-field.component';

/**
 * What submitting works with: the raw values, which include those of disabled controls, and the
 * logo, which lives in a signal outside the form group.
 */
type ClubValues = ReturnType<SadminClubdataComponent['dataForm']['getRawValue']> & { newLogo: FileText | null };

/**
 * A function, so that each field gets a control of its own; one shared control would tie the
 * fields together.
 */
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
    name: requiredText(),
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
  /**
   * Turns the form's changes into a signal that isHidden can depend on. The initial value is
   * needed because valueChanges emits nothing on subscribing. Disabled controls are missing from
   * these values, but the two that isHidden reads are not disabled here.
   */
  private readonly typed = toSignal(this.dataForm.valueChanges, { initialValue: this.dataForm.value });
  /** Whether only the members of the club can find it. */
  protected readonly isHidden = computed(() => !this.typed().clubUrl && !this.typed().appStatus);
  /**
   * Follows the logo field: null leaves the stored logo alone, "" removes it, and any other text
   * is the new image.
   */
  protected readonly newLogo = signal<FileText | null>(null);
  protected readonly club = recordForm('club', {
    load: () => (this.id ? from(this.apiClubsService.getClub(this.id)) : null),
    form: withSignals(this.dataForm, { newLogo: this.newLogo }),
    // Maps the loaded club to form values. The logo starts as null, meaning no change, and the
    // three fields listed in onlyNew are not filled.
    values: (club) => {
      const { febName, clubUrl, appUrlIos, appUrlAndroid, project, appStatus } = club;
      const newLogo = null;
      return { name: publicNameOf(club), febName, clubUrl, appUrlIos, appUrlAndroid, project, appStatus, newLogo };
    },
    onlyNew: ['sportCode', 'language', 'seasonType'],
  });

  /** The options of the fields that only a new club has. */
  protected readonly choices = resource({
    // Undefined parameters keep a resource idle, so the lists are not requested when a club is
    // edited. The empty object is enough to start the loader for a new one.
    params: () => (this.id ? undefined : {}),
    loader: async () => {
      // The three requests run side by side. If one fails, the whole resource fails, so the form
      // never gets just some of its lists.
      const [languages, seasonTypes, sports] = await Promise.all([
        firstValueFrom(this.apiClubConfigService.getLanguages()),
        firstValueFrom(this.apiSeasonsService.getSeasonTypes()),
        firstValueFrom(this.apiSectionsService.getAllSports()),
      ]);
      return { languages, seasonTypes, sports };
    },
  });

  constructor() {
    // A new club keeps all its controls enabled.
    if (!this.id) return;
    const { sportCode, language, seasonType } = this.dataForm.controls;
    // Disabled controls are left out of validation. Without this, the required language, which
    // stays null while editing, would keep the form invalid.
    for (const control of [sportCode, language, seasonType]) control.disable();
  }

  /**
   * A loaded record means an edit, and its absence means a new club. The saved club is handed to
   * the dialog's opener on closing. The option with the outcome address is passed for a new club
   * only.
   */
  protected submit(): Promise<void> {
    return this.club.submit(
      (values, present) => (present ? this.edit(present, values) : this.create(values)),
      (club) => this.dialogRef.close(club),
      this.id ? undefined : { unanswered: outcomeAt('/admin/sadmin') },
    );
  }

  /**
   * Builds a translation key: code "es" with region "MX" gives "global.languages.es-MX", and
   * without a region it is "global.languages.es".
   */
  protected languageName({ code, region }: LanguageRecord): string {
    return `global.languages.${region ? `${code}-${region}` : code}`;
  }

  /**
   * Takes febName and newLogo out of the values because each is sent under its own condition. An
   * empty febName is left out of the body, and the logo has its own request.
   */
  private async edit(present: ClubRecord, { febName, newLogo, ...values }: ClubValues): Promise<ClubRecord> {
    const { name, appUrlIos, appUrlAndroid, appStatus, project } = values;
    // Trailing slashes are cut, so an address typed with two at its end is sent with none. If
    // webAddress returns nothing for the text, it is sent as typed.
    const clubUrl = siteAddress(values.clubUrl);
    const { id, jerseys } = present;
    const body = { id, name, clubUrl, appUrlIos, appUrlAndroid, appStatus, project, jerseys: jerseys ?? [] };
    const club = await this.clubEditService.updateClub(present, { ...body, ...(febName && { febName }) });
    // Compared with null and not tested for truth, because "" is the request to remove the logo
    // and must be sent. The call waits for the update, so a failed update leaves the logo
    // untouched.
    if (newLogo !== null)
      await firstValueFrom(this.apiClubsService.setWebDessign({ clubTransparent: newLogo }, present.id));
    return club;
  }

  private create({ language, ...values }: ClubValues): Promise<ClubRecord> {
    // Drops empty answers, so that null and "" are not sent. The filter also drops false: with
    // appStatus false and project "x", only project is left, which is why appStatus is added again
    // below.
    const given = Object.entries({ ...values, clubUrl: siteAddress(values.clubUrl) }).filter(([, value]) => value);
    // Later spreads win, so name, seasonType and appStatus are sent whatever the filter removed.
    // The language goes out as two separate fields. Its non-null assertion relies on the required
    // validator, so create must only run on a valid form.
    return this.apiClubsService.createClub({
      ...Object.fromEntries(given),
      ...{ name: values.name, seasonType: values.seasonType, appStatus: values.appStatus },
      ...{ languageCode: language!.code, languageRegion: language!.region },
    });
  }
}

/** The platform finds the club of a site by this address, and pages are appended to it. */
const siteAddress = (typed: string | null) => webAddress(typed)?.replace(/\/+$/, '') ?? typed;
