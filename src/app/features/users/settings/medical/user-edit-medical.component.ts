import { Component, computed, inject, Injector, linkedSignal, resource, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { ClubsService } from '@core/services/clubs.service';
import { GeneralInjuriesViewComponent } from '@features/calendar/shared/injuries/general-injuries-view.component';
import { provideEmbeddedScreens } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { submission } from '@shared/forms/submission';
import { DocumentFileComponent, pickDocument } from '../../person/document-file.component';
import { notSavedKey, savedKey, settled, usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { medicalBody, medicalDocumentOf, medicalForm } from './medical-form';

/** A person's injuries, medical notes, check dates, insurance and medical document. */
@Component({
  selector: 'app-user-edit-medical',
  imports: [
    DayFieldComponent,
    DocumentFileComponent,
    GeneralInjuriesViewComponent,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    PersonHeadingComponent,
    ReactiveFormsModule,
    SaveBarComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  providers: [provideEmbeddedScreens()],
  templateUrl: './user-edit-medical.component.html',
  styleUrl: '../../person/person.scss',
})
export class UserEditMedicalComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly modules = inject(ClubsService).getClubData()?.clubModules;

  protected readonly person = usePersonPage('global.inscription.medical_data');
  protected readonly showsInjuries = !this.modules || this.modules.injuries === 'active';
  protected readonly notes = [
    { key: 'observations', label: 'global.common.medical_observations' },
    { key: 'injuries', label: 'global.placeholder.injuries' },
    { key: 'allergies', label: 'global.placeholder.allergies' },
    { key: 'nutrition', label: 'global.placeholder.nutrition' },
    { key: 'psicology', label: 'global.placeholder.psicology' },
  ] as const;

  private readonly read = userReader(this.person, 'extraMedical');
  protected readonly record = resource({ loader: this.read });
  protected readonly form = computed(() => {
    const user = settled(this.record);
    return user ? untracked(() => medicalForm(user.userMedical ?? {})) : null;
  });
  protected readonly document = linkedSignal(() => medicalDocumentOf(settled(this.record)?.userMedical ?? {}));
  protected readonly sending = submission(this.form);

  protected async selectImage(): Promise<void> {
    const file = await pickDocument(this.injector, ['jpg', 'pdf']);
    if (file)
      this.document.update((held) => ({ ...held, url: file.base64, name: file.name, documentType: file.extension }));
  }

  protected deleteImage(): void {
    this.document.update((held) => ({ ...held, url: null, name: null }));
  }

  protected async submitForm(form: ReturnType<typeof medicalForm>): Promise<void> {
    const opened = settled(this.record)?.userMedical ?? {};
    const request = async () => {
      const present = (await this.read()).userMedical ?? {};
      const body = medicalBody(form, this.document(), { opened, present });
      await firstValueFrom(this.apiUsersService.editUserMedical(this.person.user.id, body));
    };
    if (!(await this.sending.run(request, notSavedKey))) return;
    showSuccess(this.injector, savedKey);
    // A new document gets its id only this way. Without it, the next save would store a second one.
    this.record.reload();
  }
}
