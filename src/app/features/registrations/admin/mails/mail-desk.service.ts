import { inject, Injectable, Injector, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionMail } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { openRegistrationPicker } from '../dialogs/open-dialogs';
import { RegistrationsMailsEditDialogComponent } from './mail-dialog.component';

const saveError = 'module.registrations.save_error';

/** Holds the club's registration mails and all actions on them. The list changes only once the platform has agreed. */
@Injectable()
export class MailDesk {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);

  readonly source = new ClientDataSource<InscriptionMail>();
  readonly mails = resource({
    loader: async () => {
      const mails = await firstValueFrom(this.apiInscriptionsService.getAllInscriptionsMails());
      this.source.load(mails.map((mail) => ({ ...mail, inscription: mail.inscription ?? [] })));
      return this.source;
    },
  });

  async edit(mail?: InscriptionMail): Promise<void> {
    const saved = await openDialog<InscriptionMail>(
      this.injector,
      RegistrationsMailsEditDialogComponent,
      { mail },
      { fillsPhone: true },
    );
    if (!saved) return;
    if (mail) this.source.update(mail, saved);
    else this.source.load([...this.source.data, { ...saved, inscription: [] }]);
    showSuccess(this.injector, 'module.registrations.mails.saved');
  }

  async delete(mail: InscriptionMail): Promise<void> {
    if (await attempt(this.injector, this.apiInscriptionsService.deleteInscriptionMail(mail.id), saveError))
      this.source.remove(mail);
  }

  /** A registration has at most one mail, so those attached to any are not offered. */
  async addInscription(mail: InscriptionMail): Promise<void> {
    const exclude = this.source.data.flatMap(({ inscription }) => inscription);
    const picked = await openRegistrationPicker(this.injector, { exclude });
    if (!picked) return;
    const inscription = [...this.attachedTo(mail), ...picked.inscriptions];
    const attaching = this.apiInscriptionsService.attachInscriptionsMail(
      mail.id,
      inscription.map(({ id }) => id),
    );
    if (await attempt(this.injector, attaching, saveError)) this.source.update(mail, { inscription });
  }

  async deleteInscription(mail: InscriptionMail, registration: Id): Promise<void> {
    if (
      !(await attempt(
        this.injector,
        this.apiInscriptionsService.detachInscriptionsMail(mail.id, [registration]),
        saveError,
      ))
    )
      return;
    this.source.update(mail, { inscription: this.attachedTo(mail).filter(({ id }) => id !== registration) });
  }

  /** Another answer may have changed the mail since an action began. */
  private attachedTo(mail: InscriptionMail): InscriptionMail['inscription'] {
    return this.source.data.find(({ id }) => id === mail.id)?.inscription ?? [];
  }
}
