/*
 * Edits one legal page of a club: a switch, the club's own text and the owner's data. Two record
 * editors share the form and the way of reading, but each notices changes and saves for itself.
 * The first treats switch and text as a single value, the second covers the owner group. The
 * switch decides which part of the form is enabled, and saving skips the owner's data while that
 * group is disabled.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { map } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { LegalConfig } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { isBlankHtml } from '@shared/text/blank-html';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { ownerData, ownerForm, ownerValues } from './owner-form';

/** Chooses between the club's own text and the platform's template for one legal page. */
@Component({
  selector: 'app-legal-text-editor',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    RichTextComponent,
  ],
  templateUrl: './legal-text-editor.component.html',
  styleUrl: '../../settings-page.scss',
})
export class LegalTextEditorComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly injector = inject(Injector);

  /** The start of this text's two field names in `LegalConfig`. */
  readonly text = input.required<'legalNotice' | 'privacy' | 'cookies'>();

  protected readonly form = new FormGroup({
    /** True stands for the club's own text. */
    type: new FormControl(false, { nonNullable: true }),
    owner: ownerForm(),
    customText: new FormControl('', {
      nonNullable: true,
      validators: ({ value }) => (isBlankHtml(value) ? { quillError: true } : null),
    }),
  });
  /**
   * The text input is required and throws if read before Angular has bound it, so it is read
   * inside functions here and never directly in a field initialiser.
   */
  protected readonly content = recordEditor('club', {
    load: () => this.read(),
    // Both fields are one value, empty for the template. So whoever types a text is asked if a colleague has chosen the template
    // meanwhile.
    form: {
      // With the switch off this is empty whatever the text control holds, so a draft typed before
      // switching back does not count as a change.
      getRawValue: () => ({ ownText: this.form.controls.type.value ? this.form.controls.customText.value : '' }),
      // An empty value turns the switch off but still fills the text control with the stored text,
      // so that it is there again when somebody switches back.
      patchValue: ({ ownText }) =>
        this.form.patchValue({
          type: !!ownText,
          customText: ownText || this.textKept(this.content.stored()?.legalConfig),
        }),
      control: () => this.form,
    },
    // The flag decides, not the text: on the privacy page, privacyPol false gives an empty value
    // even if privacyText is filled.
    values: ({ legalConfig }) => ({ ownText: legalConfig?.[`${this.text()}Pol`] ? this.textKept(legalConfig) : '' }),
    labels: { ownText: 'module.lopd.custom_text' },
  });
  protected readonly owner = recordEditor('club', {
    load: () => this.read(),
    form: this.form.controls.owner,
    values: ({ LOPD }) => ownerValues(LOPD),
  });
  protected readonly sending = submission(this.form, {
    isChanged: () => this.content.isChanged() || this.owner.isChanged(),
  });
  protected readonly ownerColumns = [
    [
      { name: 'name', label: 'module.lopd.name' },
      { name: 'comercialName', label: 'module.lopd.comercial_name' },
      { name: 'socialAddress', label: 'module.lopd.social_address' },
      { name: 'nif', label: 'module.lopd.nif' },
    ],
    [
      { name: 'expeditionDate', label: 'module.lopd.expedition_date' },
      { name: 'expeditionNumber', label: 'module.lopd.expedition_number' },
      { name: 'phone', label: 'module.lopd.phone' },
      { name: 'email', label: 'module.lopd.email' },
      { name: 'domain', label: 'module.lopd.domain' },
    ],
  ] as const;

  constructor() {
    redrawWith(() => this.form);
    // Angular emits on a patch even if the value stays false, so filling in a record sets the mode
    // as well.
    this.form.controls.type.valueChanges.subscribe(() => this.changeMode());
  }

  /** The hidden fields keep what was typed, but are not checked. */
  protected changeMode(): void {
    const { type, owner, customText } = this.form.controls;
    // Disabling takes a control out of the form's validity but leaves its value, which is why a
    // blank own text cannot block saving the template.
    customText[type.value ? 'enable' : 'disable']();
    // On the cookies page the owner group is disabled in both modes, so there it is neither
    // checked nor sent.
    owner[!type.value && this.text() !== 'cookies' ? 'enable' : 'disable']();
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      const [api, text] = [this.apiClubsService, this.text()];
      // The two requests run side by side, and a rejection of either skips the message of success.
      // An own text for privacy is sent as privacyPol true with privacyText. For the template only
      // privacyPol false goes out, without a text, as spreading an empty string adds no key.
      await Promise.all([
        this.content.save(({ ownText }) =>
          api.setLegalConfig({ [`${text}Pol`]: !!ownText, ...(ownText && { [`${text}Text`]: ownText }) }),
        ),
        this.form.controls.owner.enabled && this.owner.save((owner) => api.setLopd(ownerData(owner))),
      ]);
      showSuccess(this.injector, 'module.lopd.changes_saved');
    }, 'module.lopd.error_saving');
  }

  /** The platform keeps the club's own text while the site shows the template. */
  private textKept(config: LegalConfig | undefined): string {
    return config?.[`${this.text()}Text`] ?? '';
  }

  /** A club that has entered nothing yet has neither of the two records. */
  private read() {
    return this.apiClubsService.getLegalConfigAdmin().pipe(map(({ legalConfig, LOPD }) => ({ legalConfig, LOPD })));
  }
}
