/*
 * Edits what a payment method needs of one savings account: form fields, a document and a link to
 * the neobank. The state lives in the `AccountEntry` passed in, and the component writes straight
 * to its signals and form, so it needs no outputs. A chosen document only changes that entry and
 * waits for the save. Linking and unlinking reach the server at once through `storeLink`, which
 * has `replaceLink` compare with the stored link first.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslateService } from '@ngx-translate/core';
import { defer, firstValueFrom, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { Base64Text } from '@core/base64-text';
import type { SavingRecord, StripeAccount } from '@core/records';
import { StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { Phone } from '@core/services/phone.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog, openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { askWhoseCount } from '@shared/forms/both-changed';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LabelPipe } from '@shared/text/label.pipe';
import type { AccountEntry } from './method-form';
import type { PaymentMethodRow } from './method-list';
import type { NeobankLinkResult } from './neobank-wizard.component';

/**
 * The wizard's code is imported only when the dialog is opened.
 */
const openNeobankWizard = dialogOpener<{ saving: SavingRecord }, NeobankLinkResult>(
  async () => (await import('./neobank-wizard.component')).AccountingConfigGlobaTalentComponent,
);

/**
 * In bytes: 1.5 * 1024 * 1024 is 1,572,864.
 */
const largestDocument = 1.5 * 1024 * 1024;

/** One savings account in the settings of a payment method: its box and, once ticked, what the method needs of it. */
@Component({
  selector: 'app-method-account',
  imports: [FormFields, IconButtonComponent, LabelPipe, MatButton, MatCheckbox, MatTooltip, SelectFieldComponent],
  templateUrl: './method-account.component.html',
  styleUrl: './method-account.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'account().saving.name' },
})
export class MethodAccountComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly injector = inject(Injector);
  private readonly phone = inject(Phone);
  private readonly translate = inject(TranslateService);

  readonly account = input.required<AccountEntry>();
  readonly method = input.required<PaymentMethodRow['type']>();
  readonly stripeAccounts = input.required<readonly StripeAccount[]>();

  /**
   * The null id lets the user choose no account. `||` also skips an empty name, so an account with
   * neither a business name nor a dashboard name is listed by its id.
   */
  protected readonly stripeChoices = computed(() => [
    { id: null, name: 'module.accounting.no_stripe' },
    ...this.stripeAccounts().map(({ id, business_profile, settings }) => ({
      id,
      name: business_profile?.name || settings?.dashboard?.display_name || id,
    })),
  ]);
  /**
   * Only `DOM` has texts of its own; any other method gets the second pair.
   */
  protected readonly documentTexts = computed(() =>
    this.method() === 'DOM'
      ? { label: 'module.accounting.sepa_document_label', info: 'module.accounting.sepa_extra_info' }
      : {
          label: 'module.accounting.globa_talent_document_label',
          info: 'module.accounting.globa_talent_document_info',
        },
  );

  constructor() {
    // Passed as a function, because a required input has no value yet while the constructor runs.
    redrawWith(() => this.account().form);
  }

  protected async chooseFile(): Promise<void> {
    const title = 'module.shared.files_import.select_file_message';
    const chosen = await openFilesImportDialog(this.injector, { fileTypes: ['pdf'], maxSize: largestDocument, title });
    if (chosen) this.setFile(chosen.base64);
  }

  /**
   * An empty string removes the document, as `hasFile` is then false. The document is a signal
   * beside the form and not one of its controls, so the form has to be marked as changed by hand.
   */
  protected setFile(file: string): void {
    this.account().document.set({ hasFile: !!file, file });
    this.account().form.markAsDirty();
  }

  protected async downloadFile(): Promise<void> {
    const { saving, document } = this.account();
    const { file } = document();
    const stored =
      this.method() === 'GBT' ? this.api.getGlobaTalentDocument(saving.id) : this.api.getSEPADocument(saving.id);
    // A file chosen in this dialog is a data URL and opens from memory; otherwise the server's
    // copy is requested. `defer` delays `openChosen` until the observable is subscribed to.
    const opening = file.startsWith('data:') ? defer(() => of(this.openChosen(file))) : stored;
    await attempt(this.injector, opening, 'global.state.load_failed');
  }

  /** The link is stored at once, whether or not the dialog is saved. */
  protected async configureGloba(): Promise<void> {
    const result = await openNeobankWizard(this.injector, { saving: this.account().saving });
    // A wizard that is closed early gives no result, and only an explicit `false` counts as
    // success. The id may be undefined, which `storeLink` tells apart from null.
    if (result?.error === false) await this.storeLink(result.authorizationId);
  }

  protected async unlink(): Promise<void> {
    const question = { type: 'unlink-neobank', subject: this.account().saving.name } as const;
    // Null stands for "no link" and is stored only after the user confirms.
    if (await openConfirmDialog(this.injector, question)) await this.storeLink(null);
  }

  /** A bank that links at the first step gives no id, so the platform is asked whether it has learned one. */
  private async storeLink(id: string | null | undefined): Promise<void> {
    const { saving, globaTalentId, isLinked } = this.account();
    const isStored = await attempt(this.injector, this.replaceLink(id));
    // Stops here if the request failed or the user kept the colleague's link, so the signals stay
    // as `replaceLink` left them.
    if (!isStored) return;
    // A string is a known link, null removes the link, and undefined is a link whose id is not
    // known yet. Undefined therefore sets `isLinked` to true while the id is null for the moment.
    isLinked.set(id !== null);
    globaTalentId.set(id ?? null);
    if (id !== undefined) return;
    // The link is already stored by now, so a failed lookup is not reported; the id then comes
    // from the `saving` at hand.
    const learned = await firstValueFrom(this.api.getOneSaving(saving.id)).catch(() => saving);
    globaTalentId.set(learned.globaTalentId);
  }

  /** Shows the link that a colleague has stored meanwhile, and asks whether this one replaces it. */
  private async replaceLink(own: string | null | undefined): Promise<void> {
    const { saving, globaTalentId, isLinked } = this.account();
    // Read again just before writing, since the link on screen may be out of date.
    const { globaTalentId: theirs } = await beforeSave(this.api.getOneSaving(saving.id));
    // With `a` on screen, a stored `b` leads to the question, while a stored `a` or no stored link
    // is overwritten without one.
    if (theirs && theirs !== globaTalentId()) {
      // Set before the question, so that the colleague's link stays on screen if the user keeps
      // it. The throw below then skips the update.
      globaTalentId.set(theirs);
      isLinked.set(true);
      const label = this.translate.instant('module.accounting.globa_talent_auth_id');
      const choice = await askWhoseCount(this.injector, [{ field: '', theirs, own }], () => ({ label }));
      if (choice !== 'own') throw new StillEditing();
    }
    await firstValueFrom(this.api.updateGlobaTalentSavingId(saving.id, own));
  }

  private openChosen(dataUrl: string): void {
    const type = 'application/pdf';
    // Only the part after the comma is Base64: of `data:application/pdf;base64,JVBE` just `JVBE`
    // is decoded.
    const bytes = Base64Text.base64ToArrayBuffer(dataUrl.slice(dataUrl.indexOf(',') + 1));
    // The async function turns anything thrown here into a rejected promise, which `attempt` can
    // handle.
    const show = async () => this.phone.openViewer().show(URL.createObjectURL(new Blob([bytes], { type })), type);
    void attempt(this.injector, show());
  }
}
