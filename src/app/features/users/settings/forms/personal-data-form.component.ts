/*
 * Loads a person's record into one large form and saves it with two requests. recordForm links the
 * record, the form and personalValues; on saving it hands over the entered values and the present
 * record, from which schoolBody and personalBody build the request bodies. What the viewer may
 * edit is settled once, when the component is created: the same isAdmin flag disables controls in
 * the form and decides what personalBody sends. The order of the fields matters, since person
 * reads form and form reads isAdmin.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { concatMap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource } from '@shared/forms/place-fields.component';
import { recordForm } from '@shared/forms/record-form';
import { redrawWith } from '@shared/forms/redraw-with';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { injectPerson, notSavedKey, savedKey, userReader } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { SaveBarComponent } from '../../person/save-bar.component';
import { AddressListComponent } from './address-list.component';
import { DocumentListComponent } from './document-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import {
  listLabels,
  personalBody,
  personalForm,
  personalValues,
  requireEmail,
  schoolBody,
  socialNetworks,
} from './user-forms';

/** Everything that the club knows about who a person is. The club's part is saved first, and then the person's record. */
@Component({
  selector: 'app-personal-data-form',
  imports: [
    AddressListComponent,
    DayFieldComponent,
    DocumentListComponent,
    FilteredMatSelectComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    MatOption,
    MatSelect,
    PhoneFieldsComponent,
    SaveBarComponent,
    TranslatePipe,
    TypedTimeDirective,
  ],
  templateUrl: './personal-data-form.component.html',
  styleUrl: '../../person/person.scss',
})
export class PersonalDataFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);

  protected readonly today = dayOf(new Date());
  protected readonly networks = socialNetworks;
  /**
   * The null entry lets a user go back to no civil state. It equals what personalValues gives when
   * none is stored.
   */
  protected readonly civilStates = [
    { value: null, label: 'global.common.civil-state.not-defined' },
    { value: 'SINGLE', label: 'global.common.civil-state.single' },
    { value: 'MARRY', label: 'global.common.civil-state.married' },
    { value: 'WIDOW', label: 'global.common.civil-state.widow' },
    { value: 'DIVORCE', label: 'global.common.civil-state.divorce' },
  ];
  protected readonly countries = countriesResource();
  /**
   * Falls back to an empty list while there are no countries, so that readers need no check for
   * undefined.
   */
  protected readonly countryList = computed(() => loaded(this.countries) ?? []);
  private readonly isAdmin = this.authService.isClubAdministrator();
  protected readonly form = personalForm({ isAdmin: this.isAdmin, isCoach: this.authService.isCoachClub() });
  protected readonly person = recordForm('person', {
    load: userReader(injectPerson(), ...personParts.personalData),
    form: this.form,
    values: personalValues,
    labels: listLabels,
  });

  constructor() {
    // The constructor gives the injection context that the effect in requireEmail needs. The rule
    // follows person.stored, so it is set anew when the stored record changes.
    requireEmail(this.form.controls.email, this.person.stored);
    redrawWith(() => this.form);
  }

  /** Ticking "member" again brings back the stored number, not one that was typed before. */
  protected resetMemberNumber(): void {
    // Gives null if no record is loaded or the person has no club entry.
    this.form.controls.memberNumber.setValue(this.person.stored()?.userClub?.[0]?.memberNumber ?? null);
  }

  protected save(): Promise<void> {
    return this.person.submit(
      (values, present) => {
        const { id } = present!;
        const ofClub = this.apiUsersService.editUserClubInfo(this.clubId, id, schoolBody(values));
        // The present record is needed to tell stored addresses and documents from new and removed
        // ones.
        const person = personalBody(values, present!, this.isAdmin);
        // concatMap calls editUser only after the club request has answered. If that request
        // fails, the person's record is not sent.
        return ofClub.pipe(concatMap(() => this.apiUsersService.editUser(id, person)));
      },
      () => showSuccess(this.injector, savedKey),
      notSavedKey,
    );
  }
}
