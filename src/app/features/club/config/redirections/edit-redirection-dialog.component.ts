/*
 * Creates or edits one redirection in a dialog. The caller passes the id, if there is one, and the
 * other redirections. Rules for a single path run as validators on its field, while the search for
 * loops waits until submitting, because it needs both paths together. After a successful save the
 * dialog closes with true, which tells the caller to confirm.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { Id, UrlRedirection } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { languageValidator, leadsBack, linkValidator, onlyOneValidator, slashValidator } from './redirection-rules';

/**
 * When editing, the redirection itself must be left out of the others, or its own old path would
 * be reported as a duplicate.
 */
export interface RedirectionDialogData {
  /** The redirection to edit; missing for a new one. */
  id?: Id;
  /** The club's other redirections, which this one must neither repeat nor form a loop with. */
  others: UrlRedirection[];
}

const errorTexts = {
  document: 'global.validator.dont_include_domain',
  slash: 'global.validator.must_start_with',
  language: 'global.validator.dont_include_language',
  duplicate: 'module.shared.redirections.already_redirected',
  required: 'global.validator.required',
};

@Component({
  selector: 'app-edit-redirection-dialog',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame verb="global.button.save_changes" [heading]="heading | translate" [record]="redirection">
      @if (redirection.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="submit()">
          @for (field of fields; track field.name) {
            <mat-form-field floatLabel="always">
              <mat-label>{{ field.label | translate }}</mat-label>
              <span matTextPrefix>{{ clubUrl }}&nbsp;</span>
              <input matInput inputmode="url" autocapitalize="none" [formControlName]="field.name" />
              <mat-error>{{ errorOf(field.name) | translate: { symbol: '/' } }}</mat-error>
            </mat-form-field>
          }
        </form>
      }
    </app-dialog-frame>
  `,
  styles: `
    [matTextPrefix] {
      display: block;
      overflow: hidden;
      max-width: 35vw;
      color: var(--ink-soft);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class EditRedirectionDialogComponent {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly clubsService = inject(ClubsService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly data = inject<RedirectionDialogData>(MAT_DIALOG_DATA);

  /**
   * Serves as the prefix before both inputs and as the text that neither path may contain. If the
   * club's data is missing, the rule about the domain lets everything pass.
   */
  protected readonly clubUrl = this.clubsService.getClubData()?.clubUrl;
  protected readonly heading = this.data.id
    ? 'module.shared.redirections.edit_redirection'
    : 'module.shared.redirections.create_redirection';
  protected readonly fields = [
    { name: 'oldUrl', label: 'module.shared.redirections.old_url' },
    { name: 'newUrl', label: 'module.shared.redirections.new_url' },
  ] as const;

  /**
   * This field and the next must come before the form, whose validators read them while the class
   * is being set up.
   */
  private readonly languages = this.clubsService.getActiveLanguageCodes();
  private readonly pathRules = [Validators.required, linkValidator(this.clubUrl), slashValidator];
  /**
   * Only the old path is checked for duplicates and only the new one for a language, so an old
   * path like /es/team is accepted.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    oldUrl: ['', [...this.pathRules, onlyOneValidator(this.data.others)]],
    newUrl: ['', [...this.pathRules, languageValidator(this.languages)]],
  });
  /**
   * A new redirection has nothing to load and starts from the empty form.
   */
  protected readonly redirection = recordForm('club', {
    load: () => (this.data.id ? this.read(this.data.id) : null),
    form: this.form,
    values: ({ oldUrl, newUrl }) => ({ oldUrl, newUrl }),
  });

  protected errorOf(name: 'oldUrl' | 'newUrl'): string {
    // Gives an empty text if the field has none of the listed errors.
    return Object.entries(errorTexts).find(([error]) => this.form.controls[name].hasError(error))?.[1] ?? '';
  }

  protected submit(): Promise<void> {
    const { id, others } = this.data;
    return this.redirection.submit(
      ({ oldUrl, newUrl }) => {
        // Trimmed before the check and the request, so '/team ' is stored as '/team'.
        const paths = { oldUrl: oldUrl.trim(), newUrl: newUrl.trim() };
        // With /b to /c and /c to /a among the others, a redirection from /a to /b is refused
        // here, before any request is made.
        if (leadsBack(paths, others, this.languages)) throw new Refused('module.shared.redirections.loop_error');
        // The id is added only when editing; a new redirection is sent without that key.
        return this.apiClubConfigService.setClubRedirection({ ...paths, ...(id && { id }) });
      },
      () => this.dialogRef.close(true),
      'module.shared.sections.error',
    );
  }

  private read(id: Id) {
    // Picks the entry from the full list, so the result is undefined if it is no longer there.
    return this.apiClubConfigService.getAllClubRedirections().pipe(map((all) => all.find((entry) => entry.id === id)));
  }
}
