/*
 * Reads the query once and hosts the page form for a new page, handing it a `create` function and
 * the id of the original. With `translate` in the query the language is settled and shown above
 * the form, next to the title of the original that the form holds; without it, a club with two or
 * more languages gets a select. Either way the language lives in one signal, which `create` reads
 * when the form calls it.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { FormFields } from '@shared/forms/form-fields';
import { languagesInWords } from '@shared/text/language-names';
import { languageName } from '@shared/zaldek-table/language-controls';
import { PageFormComponent } from './page-form.component';
import type { PageFields } from './page-form.component';

/**
 * Creates a page, or a language version of the master page that the query names as `translate`, from the version that it names
 * as `original`.
 */
@Component({
  selector: 'app-wordpress-admin-pages-basic-add',
  imports: [FormFields, MatOption, MatSelect, PageFormComponent],
  template: `
    @if (masterId) {
      <p>
        <strong>{{ translationLanguage() }}</strong>
        @if (form()?.page.stored(); as original) {
          · {{ 'global.common.translation_of' | translate: { title: original.title } }}
        }
      </p>
    }
    <app-page-form verb="module.wordpress.create_page" [create]="create" [originalId]="originalId">
      @if (!masterId && languages.length > 1) {
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.select_language' | translate }}</mat-label>
          <mat-select [(value)]="languageId">
            @for (language of languages; track language.id) {
              <mat-option [value]="'' + language.id">{{ languageName(language) | translate }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
      }
    </app-page-form>
  `,
})
export default class WordpressAdminPagesBasicAddComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly translateService = inject(TranslateService);
  /**
   * This is a snapshot, so a later change of the query alone does not reach the fields below while
   * the component stays in place.
   */
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;

  protected readonly languages = inject(ClubsService).getClubLanguages();
  protected readonly languageName = languageName;
  /**
   * It is null when the query names no language, and `create` then passes null on. The select's
   * options are turned into text because a query value such as `3` arrives as text and must equal
   * one of them to be preselected.
   */
  protected readonly languageId = signal(this.query.get('languageId'));
  protected readonly masterId = this.query.get('translate') ?? undefined;

  protected readonly originalId = this.query.get('original');
  /**
   * It is undefined until the form has been created, which is why the template asks for
   * `form()?.page`.
   */
  protected readonly form = viewChild(PageFormComponent);

  /**
   * As an arrow function it keeps `this` when the form calls it through its input, and it sends
   * the language chosen at that moment.
   */
  protected readonly create = (fields: PageFields) =>
    this.apiWordpressService.createPage(fields, this.languageId(), this.masterId);

  constructor() {
    usePage({ title: 'global.title.new_page', customLink: null, bottomBar: false });
  }

  protected translationLanguage(): string {
    // The result stays a list because `languagesInWords` takes one; it is empty if the language is
    // null or not among the club's.
    const chosen = this.languages.filter(({ id }) => id === this.languageId());
    return languagesInWords(chosen, this.languages, this.translateService);
  }
}
