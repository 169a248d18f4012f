import { computed, inject, Injectable, resource, signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { AbstractControl, FormGroup } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { Id, Place, SportPositionRecord } from '@core/records';
import { fixedLists } from '../schema/option-lists';
import type { FieldOption } from '../schema/option-lists';

const noPosition = { id: null, name: 'global.positions.player.NO' };
const positionOption = ({ id, code }: SportPositionRecord) => ({ id, name: `global.positions.player.${code}` });

/** The option lists of one sign-up form. The regions follow its country, and the towns its region. */
@Injectable()
export class FormLists {
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly apiSectionsService = inject(ApiSectionsService);

  readonly countries = signal<readonly Place[]>([]);
  /** The sports whose positions the form offers. */
  readonly sportIds = signal<Id[] | undefined>(undefined);
  readonly positions = resource({
    params: this.sportIds,
    loader: ({ params }) => this.generatePositions(params),
  });
  /** The positions of the sport of the team that was chosen in the team dialog. */
  readonly teamPositions = signal<readonly FieldOption[] | undefined>(undefined);

  private readonly countryId = signal<Id | null>(null);
  private readonly regionId = signal<Id | null>(null);
  private readonly regions = rxResource({
    params: () => this.countryId() || undefined,
    stream: ({ params: country }) => this.apiCountriesService.getRegions(country),
  });
  private readonly towns = rxResource({
    params: () => (this.countryId() && this.regionId()) || undefined,
    stream: ({ params: region }) => this.apiCountriesService.getTowns(this.countryId(), region),
  });
  readonly failedPlaces = computed(() => [this.regions, this.towns].filter((places) => places.error()));

  private readonly typedZip = signal('');
  private readonly zips = rxResource({
    params: () => (this.typedZip().length >= 3 ? this.typedZip() : undefined),
    stream: ({ params: text }) => this.apiCountriesService.getPostalCode(text),
  });
  readonly postalCodes = computed(() => (this.zips.hasValue() ? this.zips.value().map(({ code }) => code) : []));

  listOf(name = ''): readonly FieldOption[] {
    if (name === 'country' || name === 'birthplace') return this.countries();
    if (name === 'position') return this.teamPositions() ?? (this.positions.hasValue() ? this.positions.value() : []);
    const places = name === 'region' ? this.regions : name === 'town' ? this.towns : null;
    if (places) return places.hasValue() ? places.value() : [];
    return fixedLists[name] ?? [];
  }

  updateZip(text: string): void {
    this.typedZip.set(text.trim());
  }

  /** Stored places are in their controls from the start, so a form sent before the lists arrive keeps them. */
  followAddress({ controls: { countryId, regionId, townId } }: FormGroup): void {
    follow(regionId && countryId, this.countryId, regionId);
    follow(townId && regionId, this.regionId, townId);
  }

  /** With more than one sport, each has a heading. */
  async generatePositions(sportIds: Id[]): Promise<FieldOption[]> {
    if (!sportIds.length) return [noPosition];
    if (sportIds.length === 1) {
      const positions = await firstValueFrom(this.apiSectionsService.getPositions(sportIds));
      return [noPosition, ...positions.map(positionOption)];
    }
    const sports = await firstValueFrom(this.apiSectionsService.getPositions(sportIds, 'PLA', 'true'));
    const options = sports.flatMap(({ code, sportPositions }) =>
      sportPositions.map((position) => ({ ...positionOption(position), heading: `global.sports.${code}` })),
    );
    return [{ ...noPosition, heading: 'global.common.none' }, ...options];
  }
}

/** Another country has other regions, and another region other towns, so the place inside is emptied. */
function follow(outer: AbstractControl | undefined, chosen: WritableSignal<Id | null>, inner: AbstractControl): void {
  chosen.set(outer?.value ?? null);
  outer?.valueChanges.subscribe((id) => {
    if (id === chosen()) return;
    chosen.set(id);
    inner.setValue(null);
  });
}
