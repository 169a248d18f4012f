import { Component, computed, inject, input, output, untracked } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/dates';
import type { UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource } from '@shared/forms/place-fields.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { injectPerson, notSavedKey, settled } from '../../person/person';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { AddressListComponent } from './address-list.component';
import { DocumentListComponent } from './document-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import {
  changeMemberStatus,
  personalBody,
  personalForm,
  socialNetworks,
  touchedOnly,
  withoutNulls,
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
    MatCheckbox,
    MatOption,
    MatSelect,
    PhoneFieldsComponent,
    SaveBarComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './personal-data-form.component.html',
  styleUrl: '../../person/person.scss',
})
export class PersonalDataFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly person = injectPerson();

  readonly user = input.required<UserRecord>();
  readonly saved = output();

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
  protected readonly form = computed(() => {
    const user = this.user();
    return untracked(() =>
      personalForm(user, { isAdmin: this.authService.isClubAdministrator(), isCoach: this.authService.isCoachClub() }),
    );
  });
  protected readonly sending = submission(this.form);

  constructor() {
    redrawWith(this.form);
  }

  protected onMemberChange(isMember: boolean): void {
    changeMemberStatus(
      this.form().controls.club.controls.memberNumber,
      isMember,
      this.user().userClub?.[0]?.memberNumber,
    );
  }

  protected async save(): Promise<void> {
    const [user, form] = [this.user(), this.form()];
    const request = async () => {
      const { identity, social, civil, contact, club } = form.controls;
      const body = personalBody(user, form);
      const changes = {
        ...touchedOnly(body, identity, social),
        userClub: touchedOnly(body.userClub ?? {}, civil, contact.controls.phones),
      };
      await firstValueFrom(
        this.apiUsersService.editUserClubInfo(this.clubId, user.id, withoutNulls(touchedOnly(club.value, club))),
      );
      await firstValueFrom(this.apiUsersService.editUser(user.id, changes));
      // The top bar, the user's own profile and their sign-ups go by what the session knows of them.
      const { firstName, lastName, secondSurname, gender, birthdate, email, twitter, facebook } = changes;
      const known = { firstName, lastName, secondSurname, gender, birthdate, email, twitter, facebook };
      this.person.remember(withoutNulls(known));
    };
    if (await this.sending.run(request, notSavedKey)) this.saved.emit();
  }
}
