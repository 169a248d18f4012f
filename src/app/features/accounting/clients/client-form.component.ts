/*
 * Shows one form for a client or provider, in a dialog or as a page of its own. With an id it
 * loads the stored record, fills the form and saves by editing that record; without one it starts
 * empty and creates the client through the user import, as a CSV text. Either way `client.submit`
 * runs the save, and afterwards the dialog closes or the page moves on to the list.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, inject, Injector } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom, map, tap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { compactPhone } from '@core/phones';
import { Refused } from '@core/requests/api-error';
import { AppService } from '@core/services/app.service';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import { usePage } from '@layout/use-page';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { onceChanged } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { goOn } from '@shared/forms/go-on';
import { notBlank } from '@shared/forms/not-blank';
import { recordForm } from '@shared/forms/record-form';
import { importable, isRefused } from '../import-text';
import { bodyOf, clientRefused, valuesOf } from './client';
import type { ClientFormData, ClientProvider, ClientValues } from './client';

/** Creates a client or changes a client or provider. As a page it only creates. */
@Component({
  selector: 'app-accounting-client-provider-create',
  imports: [DialogFrameComponent, FormActionsComponent, FormFields, NgTemplateOutlet],
  templateUrl: './client-form.component.html',
  styleUrl: '../form-page.scss',
  host: { '[class.form-page]': '!dialogRef' },
})
export default class AccountingClientProviderCreateComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  /**
   * Null on a page, which is how the host class, the title and the step after saving tell the two
   * uses apart.
   */
  protected readonly dialogRef = inject(MatDialogRef, { optional: true });
  private readonly data = inject<ClientFormData>(MAT_DIALOG_DATA, { optional: true });

  /**
   * Must stay above `form` and `client`: fields are set from top to bottom, and `textControl`
   * reads the id while the form is built.
   */
  protected readonly id = this.data?.type === 'modify' ? this.data.id : null;
  protected readonly title = this.id ? 'module.accounting.edit_client' : 'module.accounting.create_client';

  protected readonly form = new FormGroup({
    firstName: this.textControl(Validators.required, notBlank),
    email: this.textControl(FormValidators.email),
    cif: this.textControl(),
    phone1: this.textControl(onceChanged(FormValidators.phone)),
  });

  /**
   * Without an id there is nothing to load. With one, the first entry of the answer is the record,
   * and it is also handed to `AppService` on the way.
   */
  protected readonly client = recordForm('person', {
    load: () =>
      this.id
        ? this.apiUsersService.getUserById(this.id, true).pipe(
            tap(([user]) => this.appService.setData(user)),
            map(([user]): ClientProvider => user),
          )
        : null,
    form: this.form,
    values: valuesOf,
  });
  /**
   * Judged by the stored record, not by what is being typed.
   */
  protected readonly hasEmail = computed(() => !!this.client.stored() && !!valuesOf(this.client.stored()!).email);

  /**
   * A dialog leaves the title of the page beneath it alone. The record in `AppService` is cleared
   * with the form, so it does not outlast it.
   */
  constructor() {
    if (!this.dialogRef) usePage({ title: 'global.title.clients_providers' });
    inject(DestroyRef).onDestroy(() => this.appService.setData(null));
  }

  /**
   * A stored record means an edit, none means a new client. Both report the same outcome, as the
   * dialog's result or in the address of the list.
   */
  protected save(): Promise<void> {
    const outcome = { clientCreated: 'success' };
    return this.client.submit<unknown>(
      (values, present) =>
        present ? this.apiUsersService.editUser(present.id, bodyOf(values, present)) : this.create(values),
      () =>
        this.dialogRef
          ? this.dialogRef.close(outcome)
          : goOn(this.injector, '/admin/accounting/clients/list', { queryParams: outcome }),
    );
  }

  /**
   * `more` is spread last, so the compact phone number replaces the typed one, or an empty text if
   * there is none. The surname and today as birthdate fill in what the form does not ask for. The
   * import can answer normally and still have refused the row, so that answer is turned into an
   * error here.
   */
  private async create(values: ClientValues): Promise<void> {
    const more = { phone1: compactPhone(values.phone1) ?? '', lastName: 'Cliente', birthdate: dayOf(new Date()) };
    const csv = UserImportCsv.encodeUser('client', { ...values, ...more });
    if (isRefused(await firstValueFrom(this.apiUsersService.importUsers(csv, 'CLI')))) throw new Refused(clientRefused);
  }

  /**
   * Only a new client travels through the import, so `importable` is left out when a record is
   * edited. `nonNullable` makes a reset return to an empty text instead of null.
   */
  private textControl(...validators: ValidatorFn[]): FormControl<string> {
    return new FormControl('', { nonNullable: true, validators: this.id ? validators : [...validators, importable] });
  }
}
