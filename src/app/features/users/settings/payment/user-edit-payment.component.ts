/*
 * Shows how a person pays and lets them change it, with the movements further down the page.
 * `load` gathers the data from several services into the single `payment` resource, which the page
 * reads. Changes go through dialogs and confirmations and do not alter that resource directly; it
 * is read again when a person or movement record changes, or after the gateway's dialog has
 * closed. If the address carries a `status`, the page scrolls to the movements once the data is
 * there.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Clipboard } from '@angular/cdk/clipboard';
import { afterRenderEffect, Component, inject, Injector, resource, signal, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import { StripeService } from '@communications/stripe.service';
import { payerIdOf, pendingChargesOf } from '@core/pending-charges';
import { outcomeUnknownKey } from '@core/requests/api-error';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { UserPaymentData, UserSepaDocument } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { provideEmbeddedScreens } from '@layout/use-page';
import type { FilesImportDialogData } from '@shared/dialogs/open-dialogs';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openConfirmDialog, openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { DownloadButtonComponent } from '@shared/download-button.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { OtherPayersComponent } from '@shared/people/other-payers.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { SecretDigitsPipe } from '@shared/text/secret-digits.pipe';
import { maxDocumentSize } from '../../person/document-file.component';
import { usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { UserEditPaymentDialogComponent } from './user-edit-payment-dialog.component';
import type { PaymentKind } from './user-edit-payment-dialog.component';

/**
 * Names each kind by the code that the platform uses for it; `load` looks for the same STR and RDS
 * among the club's payment methods.
 */
const methodCodes = { iban: 'DOM', stripe: 'STR', redsys: 'RDS' } as const;

/** How a person pays the club: cards, bank account and signed mandates, with their movements below. */
@Component({
  selector: 'app-user-edit-payment',
  imports: [
    AlertsComponent,
    DownloadButtonComponent,
    IconButtonComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    MatIconButton,
    NgTemplateOutlet,
    OtherPayersComponent,
    PersonHeadingComponent,
    RouterOutlet,
    SecretDigitsPipe,
    TranslatePipe,
  ],
  providers: [provideEmbeddedScreens()],
  templateUrl: './user-edit-payment.component.html',
  styleUrl: '../../person/person.scss',
  styles: `
    app-load-state ~ * {
      animation: var(--wait-for-above);
    }

    /* The list is still loading when the page is scrolled to it. */
    .sought {
      min-height: 100vh;
    }

    .line button {
      --mat-icon-button-icon-size: 15px;
    }
  `,
})
export default class UserEditPaymentComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly stripeService = inject(StripeService);
  private readonly clipboard = inject(Clipboard);
  private readonly injector = inject(Injector);
  private readonly person = usePersonPage('global.title.payment_data');
  private readonly userId = this.person.user.id;
  private readonly readUser = userReader(this.person, 'paymentData');

  protected readonly mayDelete = this.authService.isClubAdministrator() || this.authService.isAccounting();
  /**
   * Without params the loader runs as soon as the component is created, and again on each reload.
   */
  protected readonly payment = resource({ loader: () => this.load() });
  protected readonly isPointedAt = signal(false);
  protected readonly isRevealed = signal(false);
  /**
   * An arrow function in a field keeps its `this`, so it can be handed over as a value and called
   * from elsewhere.
   */
  protected readonly downloadSEPADocument = ({ id }: UserSepaDocument) =>
    attempt(this.injector, this.apiUsersService.getOneSEPADocuments(id, this.userId));

  /** Whoever has pressed a sum looks for its movements, which stand below the accounts. */
  protected readonly isForMovements = !!inject(ActivatedRoute).snapshot.queryParams['status'];
  /**
   * Being required, it throws if read before the view is there; it is read after rendering and
   * only once the payment data has arrived.
   */
  private readonly movements = viewChild.required<ElementRef<HTMLElement>>('movements');

  constructor() {
    // The dialogs change records on the platform and return nothing to this page, so the data is
    // fetched anew to show the result.
    followRecords(['person', 'movement'], () => readAgain(this.payment));
    if (this.isForMovements) {
      // Reading `hasValue` makes the effect run again when the data arrives; until then it returns
      // early. It destroys itself after scrolling once, as a later reload would otherwise pull the
      // reader back to the movements.
      const shown = afterRenderEffect(() => {
        if (!this.payment.hasValue()) return;
        this.movements().nativeElement.scrollIntoView();
        shown.destroy();
      });
    }
  }

  protected async openPaymentDialog(type: PaymentKind): Promise<void> {
    const warning = {
      type: 'modify_payment_warning',
      paymentMethod: { code: methodCodes[type] },
      userId: this.userId,
    } as const;
    // The warning comes before any details are asked for; declining it opens no dialog and leaves
    // everything as it is.
    if (!(await openConfirmDialog(this.injector, warning, 'modal-lg'))) return;
    const data = { type, ownerId: this.userId, username: this.person.user.username };
    // Waits until the dialog is closed, so that the reload below comes after the visit to the
    // gateway and not before it.
    await openDialog(this.injector, UserEditPaymentDialogComponent, data, { size: 'modal-sm' });
    // The gateway reports to the platform alone.
    if (type === 'redsys') this.payment.reload();
  }

  protected copyIBAN(iban: string): void {
    // `copy` returns false if the browser refuses. The failure message then receives the IBAN
    // itself, so that it can be shown for copying by hand.
    if (this.clipboard.copy(iban)) showSuccess(this.injector, 'global.alert.text_copied');
    else showFailure(this.injector, { text: 'global.alert.not_copied', values: { text: iban } });
  }

  protected async openSepaDocumentsDialog(): Promise<void> {
    const data: FilesImportDialogData = {
      fileTypes: ['jpg', 'jpeg', 'png', 'pdf'],
      maxSize: maxDocumentSize,
      title: 'module.shared.files_import.select_file_message',
      // Called with the picked file and a progress callback, which is passed on to the upload. The
      // file's name serves as both the title and the file name.
      send: ({ name, base64 }, progress) =>
        this.apiUsersService.uploadSEPADocument({ name, file: base64, filename: name }, this.userId, progress),
      errorKeys: { unanswered: outcomeUnknownKey },
    };
    await openFilesImportDialog(this.injector, data, { size: 'modal-lg' });
  }

  protected async deleteSEPADocument({ id, title }: UserSepaDocument): Promise<void> {
    // The title tells the reader which mandate is meant, while the deletion goes by `id`, so two
    // mandates with the same title are not confused.
    if (!(await openConfirmDialog(this.injector, { type: 'user-sepa-delete', subject: title }))) return;
    await attempt(this.injector, this.apiUsersService.deleteSEPADocument(id));
  }

  private async load() {
    // The six requests run side by side, and their results are matched by position, so the names
    // on the left must keep the order of the calls. If one of the first five fails, the whole load
    // fails; failed movements count as an empty list, which leaves `pending` and `isRemitted`
    // without any rows to go by.
    const [user, { paymentMethod }, mandates, { hasToken }, methods, movements] = await Promise.all([
      this.readUser(),
      firstValueFrom(this.stripeService.getStripeUserInfo(this.userId)),
      firstValueFrom(this.apiUsersService.getAllSEPADocuments(this.userId)),
      firstValueFrom(this.apiUsersService.getRedsysInfo(this.userId)),
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
      // Without them the account can still be seen and corrected. The list below says that they are missing.
      firstValueFrom(this.apiAccountingService.getTransactionsByUser(this.userId)).catch(() => []),
    ]);
    // For `isRemitted` a movement must both carry a `sepaId` and be paid by this person; one that
    // somebody else pays does not count. Stripe is offered if its method is allowed, whereas
    // Redsys must also have `useToken` set. If STR is listed with `allow` false and RDS with
    // `allow` true but no `useToken`, neither is offered.
    return {
      pending: pendingChargesOf(this.userId, movements),
      // The club may keep a signed mandate on paper.
      isRemitted: movements.some((row) => row.sepaId && payerIdOf(row) === this.userId),
      account: user.userPaymentData?.[0] as Partial<UserPaymentData> | undefined,
      card: paymentMethod,
      mandates,
      hasToken,
      offersStripe: methods.some(({ code, allow }) => code === 'STR' && allow),
      offersRedsys: methods.some(
        (method) => method.code === 'RDS' && method.allow && 'useToken' in method && method.useToken,
      ),
    };
  }
}
