/*
 * Edits the general part of a registration straight in the form of the draft that it is given.
 * Nothing is sent back to the parent, because both hold the same form. The picture is the one
 * value set from code here, after a dialog has supplied the file.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { PageTextComponent } from '@shared/text/rich-text/page-text.component';
import { TitleFieldComponent } from '../../title-field.component';
import { HelpTipComponent } from '../../widgets/help-tip.component';
import type { RegistrationDraft } from '../registration-draft';

/** Visibility, title, period, season, picture and description. */
@Component({
  selector: 'app-general-block',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    FormFields,
    HelpTipComponent,
    MatButton,
    MatSlideToggle,
    PageTextComponent,
    SelectFieldComponent,
    TitleFieldComponent,
  ],
  templateUrl: './general-block.component.html',
  styleUrl: '../../widgets/card.scss',
  styles: `
    img {
      justify-self: start;
      max-height: 220px;
      border-radius: var(--radius-s);
    }

    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
  `,
})
export class GeneralBlockComponent {
  private readonly injector = inject(Injector);

  readonly draft = input.required<RegistrationDraft>();

  constructor() {
    // The function puts off reading the draft, which has no value yet in the constructor. It also
    // leads to the new form when the parent passes in another draft.
    redrawWith(() => this.draft().form);
  }

  protected async pickImage(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_image_message',
    });
    // Without a file the present picture stays. The draft is read after the wait, so the picture
    // goes to the one shown when the dialog closes. The control gets the content together with the
    // file's name.
    if (file) this.draft().form.controls.image.setValue({ value: file.base64, filename: file.name });
  }
}
