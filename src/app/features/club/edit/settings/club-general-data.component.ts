/*
 * Edits the club's public name, its place and its postal code, with the logo handled by a
 * component of its own. The loaded club fills the form, and its place decides which regions and
 * towns are listed. Those lists in turn enable or disable their selects. Submitting flattens the
 * values again and hands them to `ClubEditService` with the loaded club.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { catchError, filter, from, of, switchMap } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile } from '@shared/forms/controls';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource, PlaceFieldsComponent, placeLists, withPlace } from '@shared/forms/place-fields.component';
import { recordForm } from '@shared/forms/record-form';
import { ClubEditService, publicNameOf } from '../../shared/club-edit.service';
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
export default class ClubGeneralDataComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly countriesService = inject(ApiCountriesService);
  private readonly injector = inject(Injector);
  private readonly clubId = inject(ClubsService).getClubId();

  /**
   * `postalCode` also feeds the suggestions below: typing 28 asks for nothing, 280 starts a
   * lookup, and emptying the field clears the list. A newer text drops the pending lookup. The
   * error is caught inside the `switchMap`, so one failed lookup gives an empty list and later
   * ones still run.
   */
  protected readonly dataForm = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    countryId: ['', Validators.required],
    regionId: ['', Validators.required],
    townId: ['', Validators.required],
    postalCode: ['', Validators.required],
  });
  protected readonly club = recordForm('club', {
    load: () => from(this.apiClubsService.getClub(this.clubId)),
    form: withPlace(this.dataForm),
    // The three ids are grouped under `place`, the shape that `withPlace` gives the form, while
    // name and postal code stay on their own.
    values: (club) => {
      const { countryId, regionId, townId, postalCode } = club;
      return { name: publicNameOf(club), postalCode, place: { countryId, regionId, townId } };
    },
    labels: { place: 'global.placeholder.town' },
  });

  protected readonly countries = countriesResource();
  protected readonly places = placeLists(() => {
    // The lists are those of the place that has been read.
    this.club.stored();
    // The form group is not a signal. Reading `stored()` above, though its value is unused, is
    // what ties this function to the loaded club.
    return this.dataForm;
  });
  /**
   * Gathers the lists that could not be loaded, the countries first. If only the towns fail, it
   * holds that one list.
   */
  protected readonly failed = computed(() => [this.countries, ...this.places.lists].filter((list) => list.error()));

  /** One or two characters leave the last suggestions in place. */
  protected readonly postalCodes = toSignal(
    this.dataForm.controls.postalCode.valueChanges.pipe(
      filter((text) => !text || text.length >= 3),
      switchMap((text) => (text ? this.countriesService.getPostalCode(text).pipe(catchError(() => of([]))) : of([]))),
    ),
  );

  constructor() {
    // A select without options stays disabled, so a country that lists no regions can still be saved.
    const { regionId, townId } = this.dataForm.controls;
    // Angular leaves disabled controls out of validation, so the required rule does not block the
    // form here. A list that is still missing and one of length 0 both count as no options.
    enableWhile(regionId, () => !!this.places.regions()?.length);
    enableWhile(townId, () => !!this.places.towns()?.length);
  }

  protected onNext(): Promise<void> {
    // Turns `place` back into three plain fields beside the texts. The jerseys are not edited on
    // this page but are sent along from the loaded club, or as an empty list if it has none.
    return this.club.submit(
      ({ place, ...texts }, club) =>
        this.clubEditService.updateClub(club!, { ...texts, ...place, jerseys: club!.jerseys ?? [] }),
      () => showSuccess(this.injector, 'module.club.changes_saved'),
      'module.club.data_not_saved',
    );
  }
}
