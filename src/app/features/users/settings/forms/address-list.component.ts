/*
 * Lets a user add, edit and remove the postal addresses in a parent form's list. The parent also
 * passes the countries resource, so the rows share one list of countries instead of loading their
 * own. Titles and buttons wait for that list, while the rows are created at once so that they can
 * already load their regions and towns. If the countries fail to load, the rows make way for the
 * load state.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { loaded } from '@core/loaded';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { countriesResource } from '@shared/forms/place-fields.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { AddressRowComponent } from './address-row.component';
import type { AddressList } from './user-forms';

@Component({
  selector: 'app-address-list',
  imports: [AddressRowComponent, IconButtonComponent, LoadStateComponent, MatButton, TranslatePipe],
  template: `
    <section class="card">
      <h2>{{ 'global.common.directions' | translate }}</h2>
      @if (!countries().error()) {
        @for (row of rows().controls; track row) {
          @if (countryList()) {
            @let title = ('global.common.direction' | translate) + ' ' + ($index + 1);
            <div class="line">
              <h3 class="grow">{{ title }}</h3>
              <app-icon-button icon="fas fa-xmark" [subject]="title" (click)="rows().removeAt($index)" />
            </div>
          }
          <app-address-row [row]="row" [countries]="countryList()" />
        }
      }
      @if (countryList()) {
        <button matButton="outlined" type="button" (click)="rows().addRow()">
          {{ 'module.user.add_address' | translate }}
        </button>
      } @else {
        <app-load-state size="small" [of]="countries()" />
      }
    </section>
  `,
  styleUrl: '../../person/person.scss',
})
export class AddressListComponent {
  readonly rows = input.required<AddressList>();
  readonly countries = input.required<ReturnType<typeof countriesResource>>();

  /**
   * Undefined until the countries are there, which is what the template tests before it offers a
   * button.
   */
  protected readonly countryList = computed(() => loaded(this.countries()));
}
