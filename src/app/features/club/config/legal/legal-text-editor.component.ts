import { Component, inject, Injector, input } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { LegalConfig, LopdData } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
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
    TranslatePipe,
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
  protected readonly content = editedRecord('club', {
    load: () => this.read(),
    fill: ({ legalConfig }) => {
      const [type, customText] = [!!legalConfig?.[`${this.text()}Pol`], legalConfig?.[`${this.text()}Text`] ?? ''];
      this.form.patchValue({ type, customText });
      this.changeMode();
    },
    body: () => {
      const { type, customText } = this.form.getRawValue();
      return { type, customText };
    },
  });
  protected readonly owner = editedRecord('club', {
    load: () => this.read(),
    fill: ({ LOPD }) => this.form.controls.owner.reset(ownerValues(LOPD)),
    body: () => this.form.controls.owner.getRawValue(),
  });
  protected readonly sending = submission(this.form);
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
  ];

  constructor() {
    redrawWith(() => this.form);
  }

  /** The hidden fields keep what was typed, but are not checked. */
  protected changeMode(): void {
    const { type, owner, customText } = this.form.controls;
    customText[type.value ? 'enable' : 'disable']();
    owner[!type.value && this.text() !== 'cookies' ? 'enable' : 'disable']();
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      const present = await this.content.present();
      if (!(await this.mayReplace(present))) return false;
      await Promise.all([this.saveContent(), this.form.controls.owner.enabled && this.saveOwner(present)]);
      this.content.reopen();
      this.owner.reopen();
      showSuccess(this.injector, 'module.lopd.changes_saved');
      return true;
    }, 'module.lopd.error_saving');
  }

  /** A club that has entered nothing yet has neither of the two records. */
  private read() {
    return this.apiClubsService.getLegalConfigAdmin().pipe(map(({ legalConfig, LOPD }) => ({ legalConfig, LOPD })));
  }

  private async mayReplace({ legalConfig }: { legalConfig?: LegalConfig }): Promise<boolean> {
    if (!this.form.controls.type.value) return true;
    const customText = legalConfig?.[`${this.text()}Text`] ?? '';
    return mayReplaceTexts(this.injector, ['customText'], this.content.texts({ customText }));
  }

  private async saveContent(): Promise<void> {
    const { type: isOwn } = this.form.getRawValue();
    const { type, customText } = this.content.changes();
    const isUnset = this.content.stored()?.legalConfig?.[`${this.text()}Pol`] === undefined;
    const body = {
      ...((type !== undefined || isUnset) && { [`${this.text()}Pol`]: isOwn }),
      ...(isOwn && customText !== undefined && { [`${this.text()}Text`]: customText }),
    };
    if (Object.keys(body).length) await firstValueFrom(this.apiClubsService.setLegalConfig(body));
  }

  /** The platform replaces the owner's data whole. */
  private async saveOwner({ LOPD }: { LOPD?: LopdData }): Promise<void> {
    const typed = this.form.controls.owner.getRawValue();
    const owner = this.owner.onTopOf(LOPD ? { ...typed, ...ownerValues(LOPD) } : typed);
    await firstValueFrom(this.apiClubsService.setLopd(ownerData(owner)));
  }
}
