import { Component, effect, input } from '@angular/core';
import type { Place } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { setEnabled } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { PlaceFieldsComponent, placeLists } from '@shared/forms/place-fields.component';
import type { AddressGroup } from './user-forms';

/** One postal address. Its region and town are chosen from the lists of the country and the region. */
@Component({
  selector: 'app-address-row',
  imports: [FormFields, LoadStateComponent, PlaceFieldsComponent],
  template: `
    @if (countries(); as countries) {
      <div class="fields">
        <app-text-field label="global.placeholder.direction" [control]="row().controls.address" />
        <app-place-fields
          nullable
          regionLabel="global.placeholder.region"
          townLabel="global.placeholder.city"
          [formGroup]="row().controls.place"
          [countries]="countries"
          [places]="places"
          (townChosen)="places.hasMoved.set(true)"
        />
        <app-text-field label="global.placeholder.postal_code" [control]="row().controls.postalCodeId" />
      </div>
      @if (places.hasFailed()) {
        <app-load-state size="small" [of]="places.lists" />
      }
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class AddressRowComponent {
  readonly row = input.required<AddressGroup>();
  /** Undefined while they load: the row then shows nothing, but loads its own lists already. */
  readonly countries = input.required<readonly Place[] | undefined>();

  protected readonly places = placeLists(() => this.row().controls.place);

  constructor() {
    effect(() => {
      const { regionId, townId } = this.row().controls.place.controls;
      const { regions, towns } = this.places;
      setEnabled(regionId, !!this.countries() && !!regions()?.length);
      setEnabled(townId, !!this.countries() && !!towns()?.length);
    });
    // A changed country or region that waits for its list would leave the address half changed.
    effect((onCleanup) => {
      const { place } = this.row().controls;
      const isAwaited = this.places.isAwaited();
      const hasLists = () => (isAwaited ? { awaited: true } : null);
      place.addValidators(hasLists);
      place.updateValueAndValidity();
      onCleanup(() => place.removeValidators(hasLists));
    });
  }
}
