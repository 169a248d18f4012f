import { Component, computed, inject, Injector } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, filter, of, switchMap } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import type { ClubRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile } from '@shared/forms/controls';
import { notBlank } from '@shared/forms/not-blank';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource, PlaceFieldsComponent, placeLists } from '@shared/forms/place-fields.component';
import { submission } from '@shared/forms/submission';
import { SavedClub } from '../../saved-club.service';
import { ClubEditService } from '../../shared/club-edit.service';
import { ClubLogoComponent } from './club-logo.component';

/** The club's public name, its place and its crest. */
@Component({
  selector: 'app-club-general-data',
  imports: [
    ClubLogoComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatOption,
    PlaceFieldsComponent,
    TranslatePipe,
  ],
  templateUrl: './club-general-data.component.html',
  styleUrl: '../../settings-page.scss',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      gap: var(--space-5) var(--space-6);
    }

    .data {
      flex: 1 1 300px;
    }
  `,
})
export class ClubGeneralDataComponent {
  private readonly appService = inject(AppService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly countriesService = inject(ApiCountriesService);
  private readonly savedClub = inject(SavedClub);
  private readonly injector = inject(Injector);
  private readonly club = inject(ClubsService).getClubData()!;

  protected readonly dataForm = inject(NonNullableFormBuilder).group({
    name: [this.club.editableName ?? '', [Validators.required, notBlank]],
    countryId: [this.club.countryId, Validators.required],
    regionId: [this.club.regionId, Validators.required],
    townId: [this.club.townId, Validators.required],
    postalCode: [this.club.postalCode, Validators.required],
  });
  protected readonly sending = submission(this.dataForm);

  protected readonly countries = countriesResource();
  protected readonly places = placeLists(() => this.dataForm);
  protected readonly failed = computed(() => [this.countries, ...this.places.lists].filter((list) => list.error()));

  /** One or two characters leave the last suggestions in place. */
  protected readonly postalCodes = toSignal(
    this.dataForm.controls.postalCode.valueChanges.pipe(
      filter((text) => !text || text.length >= 3),
      switchMap((text) => (text ? this.countriesService.getPostalCode(text).pipe(catchError(() => of([]))) : of([]))),
    ),
  );

  constructor() {
    this.clubEditService.setClub(this.club);
    // A select without options stays disabled, so a country that lists no regions can still be saved.
    const { regionId, townId } = this.dataForm.controls;
    enableWhile(regionId, () => !!this.places.regions()?.length);
    enableWhile(townId, () => !!this.places.towns()?.length);
  }

  protected async onNext(): Promise<void> {
    await this.sending.run(async () => {
      this.clubEditService.saveClubSettings(this.values());
      await this.savedClub.take(await this.clubEditService.updateClub());
      this.appService.broadcast('updateClub', {});
      showSuccess(this.injector, 'module.club.changes_saved');
    }, 'module.club.data_not_saved');
  }

  /** A disabled select is left out, unless the club has moved: its former region and town must not stay stored. */
  private values(): Partial<ClubRecord> {
    const { name, countryId, regionId, townId, postalCode } = this.dataForm.value;
    const cleared = this.places.hasMoved() ? '' : undefined;
    return { name, countryId, regionId: regionId ?? cleared, townId: townId ?? cleared, postalCode };
  }
}
