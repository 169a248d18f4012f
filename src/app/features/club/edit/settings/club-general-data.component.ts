import { Component, computed, effect, inject, Injector, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, filter, of, switchMap } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import type { ClubRecord, Place } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { notBlank } from '@shared/forms/not-blank';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { SavedClub } from '../../saved-club.service';
import { ClubEditService } from '../../shared/club-edit.service';
import { ClubLogoComponent } from './club-logo.component';

const listOf = (places: { hasValue(): boolean; value(): Place[] | undefined }) =>
  computed(() => (places.hasValue() && places.value()) || []);

/** The club's public name, its place and its crest. */
@Component({
  selector: 'app-club-general-data',
  imports: [
    ClubLogoComponent,
    FilteredMatSelectComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatOption,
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

  private readonly countryId = signal(this.club.countryId);
  private readonly regionId = signal(this.club.regionId);
  protected readonly places = {
    countries: rxResource({ stream: () => this.countriesService.getCountries() }),
    regions: rxResource({
      params: () => this.countryId() || undefined,
      stream: ({ params }) => this.countriesService.getRegions(params),
    }),
    towns: rxResource({
      params: () => (this.countryId() && this.regionId()) || undefined,
      stream: ({ params }) => this.countriesService.getTowns(this.countryId(), params),
    }),
  };
  protected readonly countries = listOf(this.places.countries);
  protected readonly regions = listOf(this.places.regions);
  protected readonly towns = listOf(this.places.towns);
  protected readonly failedPlaces = computed(() => Object.values(this.places).filter((list) => list.error()));

  private readonly hasMoved = signal(false);
  /** After a move, saving waits for the list from which the rest of the place must be chosen. */
  protected readonly awaitsPlaces = computed(
    () => this.hasMoved() && [this.places.regions, this.places.towns].some((list) => list.isLoading() || list.error()),
  );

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
    effect(() => regionId[this.regions().length ? 'enable' : 'disable']());
    effect(() => townId[this.towns().length ? 'enable' : 'disable']());
  }

  protected chooseCountry(id: string): void {
    this.countryId.set(id);
    this.dataForm.controls.regionId.reset('');
    this.chooseRegion('');
  }

  protected chooseRegion(id: string): void {
    this.regionId.set(id);
    this.dataForm.controls.townId.reset('');
    this.hasMoved.set(true);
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
    const cleared = this.hasMoved() ? '' : undefined;
    return { name, countryId, regionId: regionId ?? cleared, townId: townId ?? cleared, postalCode };
  }
}
