/*
 * Draws the checkboxes a sign-up form asks to tick: its termOne control if it has one, then a row
 * for each entry of form().conditions. The controls belong to the SignUpForm passed in, so a tick
 * lands there directly and nothing is emitted. errorId decides whether a control shows its
 * message, and linkOf whether a row gets a button, whose click hands that same link to open.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { isAbsolute, isSafeLink, withScheme } from '@core/addresses';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';
import { openBeside } from '@shared/text/open-beside';
import type { FormCondition, SignUpForm } from './sign-up-form';

/** The privacy policy and the registrations' conditions, each with its document or link. */
@Component({
  selector: 'app-form-conditions',
  imports: [ConsentTextComponent, IconButtonComponent, MatCheckbox, ReactiveFormsModule, TranslatePipe],
  template: `
    @if (form().conditions.length) {
      <h2 id="checks">{{ 'global.common.conditions' | translate }}</h2>
    }
    @if (form().termOne; as termOne) {
      <div>
        <mat-checkbox id="termOne" [formControl]="termOne" [aria-describedby]="errorId('termOne', termOne)!">
          <app-consent-text text="module.registrations.accept_private_policy" /> *
        </mat-checkbox>
        @if (errorId('termOne', termOne); as id) {
          <p class="field-error" [id]="id">{{ 'global.validator.data_protection_policy' | translate }}</p>
        }
      </div>
    }
    @for (condition of form().conditions; track condition.key) {
      <div class="condition">
        <div>
          <mat-checkbox
            [id]="condition.key"
            [formControl]="condition.control"
            [aria-describedby]="errorId(condition.key, condition.control)!"
          >
            {{ condition.description | translate }}{{ condition.required ? ' *' : '' }}
          </mat-checkbox>
          @if (errorId(condition.key, condition.control); as id) {
            <p class="field-error" [id]="id">{{ 'global.validator.required' | translate }}</p>
          }
        </div>
        @if (linkOf(condition); as link) {
          @let tip = 'module.registrations.show_document' | translate;
          <app-icon-button
            [icon]="condition.fileId ? 'fas fa-file-lines' : 'fas fa-arrow-up-right-from-square'"
            [text]="tip"
            [subject]="condition.description"
            (click)="open(link)"
          />
        }
      </div>
    }
  `,
  styles: `
    :host {
      --mat-icon-button-state-layer-size: 44px;
      --mat-icon-button-icon-color: var(--link-ink);

      display: grid;
      gap: var(--space-1);
    }

    h2 {
      margin-bottom: var(--space-2);
      font-size: var(--text-l);
    }

    .condition {
      display: flex;
      align-items: start;
      gap: var(--space-2);
    }
  `,
})
export class FormConditionsComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * Kept for open(), which runs on a click: by then the injection context is gone and inject()
   * would throw.
   */
  private readonly injector = inject(Injector);

  readonly form = input.required<SignUpForm>();

  constructor() {
    // The group is passed as a function because a required input has no value yet while the
    // constructor runs, so reading form() directly here would throw.
    redrawWith(() => this.form().group);
  }

  /**
   * The result serves both as the id of the message and as the checkbox's aria-describedby, so the
   * two match: 'termOne' gives 'termOne-error'. With null the template draws no message.
   */
  protected errorId(key: string, control: AbstractControl): string | null {
    // Being invalid is not enough: a required box that is still empty but was not touched gives
    // null.
    return control.invalid && control.touched ? `${key}-error` : null;
  }

  protected linkOf({ id, fileId, title }: FormCondition): string {
    if (fileId) return this.apiInscriptionsService.getCheckFormsDocumentUrl(id);
    const link = withScheme(title ?? '');
    return link && isSafeLink(link) ? link : '';
  }

  /** A page of the club's own site opens beside the form too: going there would lose what was typed. */
  protected open(link: string): void {
    // The link may be relative, so it is resolved first, and the resolved address decides how it
    // opens.
    const address = this.globalVars.getUrlFromRelativePath(link);
    if (isAbsolute(address)) this.globalVars.openHyperLink(link);
    else openBeside(this.injector, address);
  }
}
