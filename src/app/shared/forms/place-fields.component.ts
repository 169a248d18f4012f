import { booleanAttribute, Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { ApiCountriesService } from '@communications/api-countries.service';
import { loaded } from '@core/loaded';
import type { Id, Place } from '@core/records';
import { controlOf } from './record-editor';
import type { Editable } from './record-editor';
import { SelectFieldComponent } from './select-field.component';

interface PlaceForm {
  controls: Record<'countryId' | 'regionId' | 'townId', FormControl<Id | null>>;
  getRawValue(): { countryId: Id | null; regionId: Id | null };
}

interface PlaceValues {
  countryId: Id;
  regionId: Id;
  townId: Id;
}

/** For a record editor: a town of one region must not be stored with another region, so the place is one value. */
export const withPlace = <Fields extends PlaceValues>(
  form: Editable<Fields>,
): Editable<Omit<Fields, keyof PlaceValues> & { place: PlaceValues }> => ({
  getRawValue: () => {
    const { countryId, regionId, townId, ...values } = form.getRawValue();
    return { ...values, place: { countryId, regionId, townId } };
  },
  patchValue: ({ place, ...values }) => form.patchValue({ ...values, ...place } as unknown as Partial<Fields>),
  control: () => controlOf(form),
});

export function countriesResource() {
  const apiCountriesService = inject(ApiCountriesService);
  return rxResource({ stream: () => apiCountriesService.getCountries() });
}

/** Loads the regions of a form's country and the towns of its region. Call it in a field initializer. */
export function placeLists(form: () => PlaceForm) {
  const apiCountriesService = inject(ApiCountriesService);
  const place = linkedSignal(() => form().getRawValue());
  const countryId = computed(() => place().countryId || undefined);
  const regions = rxResource({
    params: countryId,
    stream: ({ params }) => apiCountriesService.getRegions(params),
  });
  const towns = rxResource({
    params: () => (countryId() && place().regionId ? place() : undefined),
    stream: ({ params }) => apiCountriesService.getTowns(params.countryId, params.regionId),
  });
  const lists = [regions, towns];
  const hasFailed = computed(() => lists.some((list) => list.error()));
  const hasMoved = signal(false);
  return {
    lists,
    hasFailed,
    /** Undefined until they have arrived. */
    regions: computed(() => loaded(regions)),
    towns: computed(() => loaded(towns)),
    hasMoved,
    /** True while a changed place waits for a list from which the rest of it must be chosen. */
    isAwaited: computed(() => hasMoved() && (hasFailed() || lists.some((list) => list.isLoading()))),
    chooseCountry(): void {
      form().controls.regionId.reset('');
      this.chooseRegion();
    },
    chooseRegion(): void {
      form().controls.townId.reset('');
      place.set(form().getRawValue());
      hasMoved.set(true);
    },
  };
}

/** A country, its region and its town. They take three places in the layout of the form around them. */
@Component({
  selector: 'app-place-fields',
  imports: [SelectFieldComponent],
  template: `
    @let fields = formGroup().controls;
    <app-select-field
      label="global.placeholder.country"
      nullableText="global.common.do_not_select"
      required
      [nullable]="nullable()"
      [control]="fields.countryId"
      [options]="countries()"
      (chosen)="places().chooseCountry()"
    />
    <app-select-field
      required
      [label]="regionLabel()"
      [control]="fields.regionId"
      [options]="places().regions() ?? []"
      (chosen)="places().chooseRegion()"
    />
    <app-select-field
      required
      [label]="townLabel()"
      [control]="fields.townId"
      [options]="places().towns() ?? []"
      (chosen)="townChosen.emit()"
    />
  `,
  styles: ':host { display: contents; }',
})
export class PlaceFieldsComponent {
  readonly formGroup = input.required<Pick<PlaceForm, 'controls'>>();
  readonly countries = input.required<readonly Place[]>();
  readonly places = input.required<ReturnType<typeof placeLists>>();
  readonly regionLabel = input('global.placeholder.province');
  readonly townLabel = input('global.placeholder.town');
  /** Lets the user take the country back. */
  readonly nullable = input(false, { transform: booleanAttribute });
  readonly townChosen = output();
}
