/*
 * Lets a person's medical data be read, edited and saved on one page. The person is loaded through
 * `recordForm`, which fills the form by `medicalValues`; saving sends the values back through
 * `medicalBody`, together with the present record. The file is no ordinary input: picking or
 * deleting one goes through `changeFile`, which writes to the form and sends nothing until `save`
 * runs.
 */
import { Component, inject, Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { from } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { ClubsService } from '@core/services/clubs.service';
import GeneralInjuriesViewComponent from '@features/calendar/shared/injuries/general-injuries-view.component';
import { provideEmbeddedScreens } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { DocumentFileComponent, pickDocument } from '../../person/document-file.component';
import { notSavedKey, savedKey, usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { SaveBarComponent } from '../../person/save-bar.component';
import { medicalBody, medicalForm, medicalValues } from './medical-form';
import type { MedicalFile } from './medical-form';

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
    FormFields,
    SaveBarComponent,
  ],
  providers: [provideEmbeddedScreens()],
  templateUrl: './user-edit-medical.component.html',
  styleUrl: '../../person/person.scss',
})
export default class UserEditMedicalComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  /**
   * Undefined if there is no club data or it lists no modules; `showsInjuries` then lets the
   * injuries be shown.
   */
  private readonly modules = inject(ClubsService).getClubData()?.clubModules;

  protected readonly person = usePersonPage('global.inscription.medical_data');
  protected readonly showsInjuries = !this.modules || this.modules.injuries === 'active';
  /**
   * Each key is the name of a control in `medicalForm`; `as const` keeps the keys as literal
   * types, so that a misspelt one fails to compile when used as an index.
   */
  protected readonly notes = [
    { key: 'observations', label: 'global.common.medical_observations' },
    { key: 'injuries', label: 'global.placeholder.injuries' },
    { key: 'allergies', label: 'global.placeholder.allergies' },
    { key: 'nutrition', label: 'global.placeholder.nutrition' },
    { key: 'psicology', label: 'global.placeholder.psicology' },
  ] as const;

  protected readonly form = medicalForm();
  private readonly read = userReader(this.person, 'extraMedical');
  protected readonly medical = recordForm('person', {
    load: () => from(this.read()),
    form: this.form,
    // A person without medical data gets an empty form.
    values: ({ userMedical }) => medicalValues(userMedical ?? {}),
    labels: { file: 'global.placeholder.document' },
  });

  protected async selectImage(): Promise<void> {
    // Without a picked file the form keeps the one it has and stays as clean or dirty as it was.
    const file = await pickDocument(this.injector, ['jpg', 'pdf']);
    if (file) this.changeFile({ url: file.base64, name: file.name, documentType: file.extension });
  }

  protected deleteImage(): void {
    this.changeFile({ url: null, name: null });
  }

  protected save(): Promise<void> {
    // `present` supplies the stored fields that the form does not hold, such as
    // `sanitaryDocument`; without a present record they fall back to the defaults in
    // `medicalBody`.
    return this.medical.submit(
      (values, present) =>
        this.apiUsersService.editUserMedical(this.person.user.id, medicalBody(values, present?.userMedical ?? {})),
      () => showSuccess(this.injector, savedKey),
      notSavedKey,
    );
  }

  private changeFile(changes: Partial<MedicalFile>): void {
    const { file } = this.form.controls;
    // The changes are merged into the current file, so a field that is not named keeps its value.
    // Setting a value from code does not make an Angular control dirty, hence the explicit mark.
    file.setValue({ ...file.value, ...changes });
    file.markAsDirty();
  }
}
