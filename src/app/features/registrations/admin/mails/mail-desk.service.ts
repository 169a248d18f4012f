/*
 * Keeps the club's registration mails in one table source and runs the actions on them. The
 * resource `mails` fetches the list and fills `source`, which the table and the panel of an opened
 * row work from. Each action starts with a mail from that list, asks the user where a choice or a
 * confirmation is needed, and then calls the API. Attaching registrations reads the mails again
 * first, because the loaded rows may be out of date by then.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { followingResource } from '@core/requests/following-resource';
import type { Id, InscriptionMail } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { labelled } from '@shared/text/label.pipe';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { openRegistrationPicker } from '../dialogs/open-dialogs';
import { findOrGone } from '../find-or-gone';
import { RegistrationsMailsEditDialogComponent } from './mail-dialog.component';

const saveError = 'module.registrations.save_error';

/** Holds the club's registration mails and all actions on them. */
@Injectable()
export class MailDesk {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  readonly source = new ClientDataSource<InscriptionMail>();
  /**
   * Its value is `source` itself, returned after the rows have been loaded into it. So whoever
   * waits for `hasValue()` finds a filled source.
   */
  readonly mails = followingResource(['registration'], {
    stream: async () => {
      const mails = await firstValueFrom(this.apiInscriptionsService.getAllInscriptionsMails());
      // A mail may come without a list of registrations. It gets an empty one here, because
      // `delete`, `addInscription` and the panel go through the list without checking.
      this.source.load(mails.map((mail) => ({ ...mail, inscription: mail.inscription ?? [] })));
      return this.source;
    },
  });

  async edit(mail?: InscriptionMail): Promise<void> {
    // Passes just the id, as the dialog loads the mail itself. Without a mail there is no data,
    // and the dialog creates a new one.
    const isSaved = await openDialog<boolean>(
      this.injector,
      RegistrationsMailsEditDialogComponent,
      mail && { id: mail.id },
      { fillsPhone: true },
    );
    if (isSaved) showSuccess(this.injector, 'module.registrations.mails.saved');
  }

  async delete(mail: InscriptionMail): Promise<void> {
    // Titles "Cadet" and "Junior" become "Cadet, Junior". Without registrations this is an empty
    // string, which also leaves the warning below empty.
    const attached = mail.inscription.map(({ title }) => title).join(', ');
    const label = this.translate.instant('module.registrations.mails.inscriptions_attached');
    const question = {
      type: 'delete-inscription-mail',
      subject: mail.subject,
      warning: attached && labelled(label, attached, this.translate.getCurrentLang()),
    } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    const removal = this.apiInscriptionsService.deleteInscriptionMail(mail.id);
    await attemptOnRows(this.injector, { rows: 'inscription_mails', action: 'remove' }, 1, removal, saveError);
  }

  /** A registration has at most one mail, so those attached to any are not offered. */
  async addInscription({ id }: InscriptionMail): Promise<void> {
    // Covers the registrations of all loaded mails, including this one. It only narrows the
    // choice; `attach` checks again with fresh data.
    const exclude = this.source.data.flatMap(({ inscription }) => inscription);
    const picked = await openRegistrationPicker(this.injector, { exclude });
    if (picked) await attempt(this.injector, this.attach(id, picked.inscriptions), saveError);
  }

  /**
   * Names the one registration to detach, so unlike `attach` it needs no fresh list.
   */
  async deleteInscription({ id }: InscriptionMail, registration: Id): Promise<void> {
    await attempt(this.injector, this.apiInscriptionsService.detachInscriptionsMail(id, [registration]), saveError);
  }

  /** The platform replaces the whole list, which somebody else may have changed since it was loaded. */
  private async attach(id: Id, added: readonly { id: Id }[]): Promise<void> {
    const mails = await beforeSave(this.apiInscriptionsService.getAllInscriptionsMails());
    const attached = [...(findOrGone(mails, id).inscription ?? []), ...added];
    const others = mails.filter((mail) => mail.id !== id).flatMap(({ inscription }) => inscription ?? []);
    // If another mail holds B, and B and C are to be added here, `taken` is B and nothing is
    // saved, not even C. Registrations that this mail already has do not count as taken.
    const taken = others.filter((registration) => added.some((entry) => entry.id === registration.id));
    if (taken.length) {
      // The loaded rows were behind, or the picker would not have offered these. The error thrown
      // next rejects the promise that `addInscription` gave to `attempt`.
      this.mails.reload();
      const values = { names: taken.map(({ title }) => title).join(', ') };
      throw new Refused({ text: 'module.registrations.mails.has_other_mail', values });
    }
    // The same registration may have been attached to this mail in the meantime: A and B stored, B
    // and C added, gives A, B, C.
    const ids = new Set(attached.map((registration) => registration.id));
    await firstValueFrom(this.apiInscriptionsService.attachInscriptionsMail(id, [...ids]));
  }
}
