/*
 * Holds what the panels of the platform's own fields need: the registration's form, the tables of
 * field choices and the range for the tutors. The parent passes in the form and the tables and so
 * shares them with this block. Help texts are looked up for each row, and only where the parent
 * has turned them on.
 */
import { Component, inject, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslateService } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { FoldPanelComponent } from '../../widgets/fold-panel.component';
import { HelpTipComponent } from '../../widgets/help-tip.component';
import { tutorRange } from '../registration-form';
import type { RegistrationForm } from '../registration-form';
import { FieldRequirementCellComponent } from './field-requirement-cell.component';
import type { FieldRequirementRow, FieldTables } from './field-tables';

/** What the sign-up form asks of the platform's own fields: a panel for the tutors and one for each section. */
@Component({
  selector: 'app-fields-block',
  imports: [
    AlertsComponent,
    FieldRequirementCellComponent,
    FoldPanelComponent,
    FormFields,
    HelpTipComponent,
    MatCheckbox,
    MatSlideToggle,
  ],
  templateUrl: './fields-block.component.html',
  styleUrl: './fields-block.component.scss',
})
export class FieldsBlockComponent {
  private readonly translateService = inject(TranslateService);

  readonly form = input.required<RegistrationForm>();
  readonly tables = input.required<FieldTables>();
  readonly hasFieldHelp = input(false);

  protected readonly tutorRange = tutorRange;

  constructor() {
    // Passes the signal itself and not its value: a required input has none yet in the
    // constructor, and reading it there would throw.
    redrawWith(this.form);
  }

  /** Returns the key of a field's help text, if the catalogue has one. */
  protected helpOf({ nameInEsquema }: FieldRequirementRow): string | null {
    const key = `module.registrations.info_${nameInEsquema}`;
    // `instant` returns the key itself when there is no translation, so an unchanged key means no
    // help. For "email" it looks up "module.registrations.info_email" and returns that key only if
    // a text exists. With `hasFieldHelp` off, nothing is looked up.
    return this.hasFieldHelp() && this.translateService.instant(key) !== key ? key : null;
  }
}
