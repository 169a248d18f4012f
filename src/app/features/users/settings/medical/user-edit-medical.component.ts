import { Component, computed, inject, Injector, linkedSignal } from '@angular/core';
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
import { editedPerson } from '../../person/edited-person';
import { notSavedKey, savedKey, usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { medicalBody, medicalDocumentOf, medicalForm, medicalValues } from './medical-form';
import type { MedicalDocument, MedicalValues } from './medical-form';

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

  protected readonly edited = editedPerson(this.person, ['extraMedical'], {
    formOf: (user) => medicalForm(user.userMedical ?? {}),
    body: (_, form): MedicalValues => medicalValues(form, this.document()),
  });
  protected readonly document = linkedSignal((): MedicalDocument =>
    medicalDocumentOf(this.edited.drawn().at(0)?.record.userMedical ?? {}),
  );
  private readonly form = computed(() => this.edited.drawn().at(0)?.form ?? null);
  protected readonly sending = submission(this.form);

  protected async selectImage(): Promise<void> {
    const file = await pickDocument(this.injector, ['jpg', 'pdf']);
    if (file) this.changeDocument({ url: file.base64, name: file.name, documentType: file.extension });
  }

  protected deleteImage(): void {
    this.changeDocument({ url: null, name: null });
  }

  protected async save(): Promise<void> {
    const request = async () => {
      const { userMedical } = await this.edited.present();
      const body = medicalBody(this.edited.changes(), userMedical ?? {});
      await firstValueFrom(this.apiUsersService.editUserMedical(this.person.user.id, body));
    };
    if (!(await this.sending.run(request, notSavedKey))) return;
    showSuccess(this.injector, savedKey);
    this.edited.reopen();
  }

  private changeDocument(changes: Partial<MedicalDocument>): void {
    this.document.update((held) => ({ ...held, ...changes }));
    this.form()?.markAsDirty();
  }
}
