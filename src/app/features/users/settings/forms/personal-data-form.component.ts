import { Component, computed, inject, Injector } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { AuthService } from '@core/services/auth.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource } from '@shared/forms/place-fields.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { editedPerson } from '../../person/edited-person';
import { injectPerson, notSavedKey, savedKey, settled } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { AddressListComponent } from './address-list.component';
import { DocumentListComponent } from './document-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import { changeMemberStatus, personalBody, personalForm, personalRequests, socialNetworks } from './user-forms';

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
    TextFieldComponent,
    TranslatePipe,
    TypedTimeDirective,
  ],
  templateUrl: './personal-data-form.component.html',
  styleUrl: '../../person/person.scss',
})
export class PersonalDataFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);

  protected readonly today = dayOf(new Date());
  protected readonly networks = socialNetworks;
  protected readonly civilStates = [
    { value: null, label: 'global.common.civil-state.not-defined' },
    { value: 'SINGLE', label: 'global.common.civil-state.single' },
    { value: 'MARRY', label: 'global.common.civil-state.married' },
    { value: 'WIDOW', label: 'global.common.civil-state.widow' },
    { value: 'DIVORCE', label: 'global.common.civil-state.divorce' },
  ];
  protected readonly countries = countriesResource();
  protected readonly countryList = computed(() => settled(this.countries) ?? []);
  private readonly viewer = {
    isAdmin: this.authService.isClubAdministrator(),
    isCoach: this.authService.isCoachClub(),
  };
  protected readonly person = editedPerson(injectPerson(), personParts.personalData, {
    formOf: (user) => personalForm(user, this.viewer),
    body: personalBody,
  });
  private readonly form = computed(() => this.person.drawn().at(0)?.form ?? null);
  protected readonly sending = submission(this.form);

  constructor() {
    redrawWith(this.form);
  }

  protected onMemberChange(isMember: boolean): void {
    const { record: user, form } = this.person.drawn()[0];
    changeMemberStatus(form.controls.club.controls.memberNumber, isMember, user.userClub?.[0]?.memberNumber);
  }

  protected async save(): Promise<void> {
    const { record: user, form } = this.person.drawn()[0];
    const request = async () => {
      const { club, person } = personalRequests(this.person.changes(), form);
      await firstValueFrom(this.apiUsersService.editMembership(user.id, club));
      await firstValueFrom(this.apiUsersService.editUser(user.id, person));
    };
    if (!(await this.sending.run(request, notSavedKey))) return;
    showSuccess(this.injector, savedKey);
    this.person.reopen();
  }
}
