import { Component, effect, inject, Injector, input, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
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

  protected readonly records = rxResource({ stream: () => this.apiClubsService.getLegalConfigAdmin() });
  protected readonly form = new FormGroup({
    /** True stands for the club's own text. */
    type: new FormControl(false, { nonNullable: true }),
    owner: ownerForm(),
    customText: new FormControl('', {
      nonNullable: true,
      validators: ({ value }) => (isBlankHtml(value) ? { quillError: true } : null),
    }),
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
    effect(() => {
      if (!this.records.hasValue()) return;
      const { LOPD, legalConfig } = this.records.value();
      const [type, customText] = [!!legalConfig?.[`${this.text()}Pol`], legalConfig?.[`${this.text()}Text`] ?? ''];
      untracked(() => {
        this.form.reset({ type, customText, owner: ownerValues(LOPD) });
        this.changeMode();
      });
    });
  }

  /** The hidden fields keep what was typed, but are not checked. */
  protected changeMode(): void {
    const { type, owner, customText } = this.form.controls;
    customText[type.value ? 'enable' : 'disable']();
    owner[!type.value && this.text() !== 'cookies' ? 'enable' : 'disable']();
  }

  protected async save(): Promise<void> {
    const isSaved = await this.sending.run(() => forkJoin(this.requests()), 'module.lopd.error_saving');
    if (isSaved) showSuccess(this.injector, 'module.lopd.changes_saved');
  }

  private requests(): Observable<unknown>[] {
    const { type, owner, customText } = this.form.controls;
    const ownText = type.value && { [`${this.text()}Text`]: customText.value };
    const choice = this.apiClubsService.setLegalConfig({ [`${this.text()}Pol`]: type.value, ...ownText });
    return owner.enabled ? [choice, this.apiClubsService.setLopd(ownerData(owner.getRawValue()))] : [choice];
  }
}
