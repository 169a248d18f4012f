import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiCountriesService } from '@communications/api-countries.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import type { SelectOption } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { settled } from '../../person/person';
import { TextFieldComponent } from '../../person/text-field.component';
import type { AddressGroup } from './user-forms';

/** One postal address. Its region and town are chosen from the lists of the country and the region. */
@Component({
  selector: 'app-address-row',
  imports: [FilteredMatSelectComponent, LoadStateComponent, TextFieldComponent, TranslatePipe],
  template: `
    @if (countries(); as countries) {
      <div class="fields">
        <app-text-field label="global.placeholder.direction" [control]="row().controls.address" />
        <app-filtered-mat-select
          formCName="countryId"
          nullableString="global.common.do_not_select"
          [nullable]="true"
          [required]="true"
          [formGroup]="row()"
          [optionsData]="countries"
          [placeholder]="'global.placeholder.country' | translate"
          (onclick)="onCountryChange()"
        />
        <app-filtered-mat-select
          formCName="regionId"
          [required]="true"
          [formGroup]="row()"
          [optionsData]="regionList()"
          [placeholder]="'global.placeholder.region' | translate"
          (onclick)="onRegionChange()"
        />
        <app-filtered-mat-select
          formCName="townId"
          [required]="true"
          [formGroup]="row()"
          [optionsData]="townList()"
          [placeholder]="'global.placeholder.city' | translate"
          (onclick)="isChanged.set(true)"
        />
        <app-text-field label="global.placeholder.postal_code" [control]="row().controls.postalCodeId" />
      </div>
      @if (regions.error() || towns.error()) {
        <app-load-state size="small" [of]="[regions, towns]" />
      }
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class AddressRowComponent {
  private readonly apiCountriesService = inject(ApiCountriesService);

  readonly row = input.required<AddressGroup>();
  /** Undefined while they load: the row then shows nothing, but loads its own lists already. */
  readonly countries = input.required<readonly SelectOption[] | undefined>();

  private readonly place = linkedSignal(() => this.row().getRawValue());
  private readonly countryId = computed(() => this.place().countryId ?? undefined);
  protected readonly isChanged = signal(false);

  protected readonly regions = rxResource({
    params: this.countryId,
    stream: ({ params }) => this.apiCountriesService.getRegions(params),
  });
  protected readonly towns = rxResource({
    params: () => (this.countryId() && this.place().regionId ? this.place() : undefined),
    stream: ({ params }) => this.apiCountriesService.getTowns(params.countryId, params.regionId),
  });
  protected readonly regionList = computed(() => (this.countries() && settled(this.regions)) ?? []);
  protected readonly townList = computed(() => (this.countries() && settled(this.towns)) ?? []);

  constructor() {
    effect(() => {
      const { regionId, townId, hasLists } = this.row().controls;
      const isWaiting = [this.regions, this.towns].some((list) => list.isLoading() || list.error());
      regionId[this.regionList().length ? 'enable' : 'disable']();
      townId[this.townList().length ? 'enable' : 'disable']();
      hasLists.setValue(!(this.isChanged() && isWaiting));
    });
  }

  protected onCountryChange(): void {
    this.row().controls.regionId.reset(null);
    this.onRegionChange();
  }

  protected onRegionChange(): void {
    this.row().controls.townId.reset(null);
    this.isChanged.set(true);
    this.place.set(this.row().getRawValue());
  }
}
