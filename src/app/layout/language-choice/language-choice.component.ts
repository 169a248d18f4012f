/*
 * Offers the club's active languages in a native select and hands the user's pick to the rest of
 * the application as a `changeLanguage` broadcast. It never switches the language itself: the list
 * jumps back to the language in use and follows `ClubsService` from there.
 */
import { Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { EarlyChoiceDirective } from '@shared/forms/early-choice.directive';

/** The language switch of narrow screens. Shows nothing for a club with a single language. */
@Component({
  selector: 'app-language-choice',
  imports: [EarlyChoiceDirective, TranslatePipe],
  template: `
    @if (languages().length > 1) {
      <label>
        <i class="fas fa-globe" aria-hidden="true"></i>
        <span class="visually-hidden">{{ 'global.common.languages' | translate }}</span>
        <select #list appEarlyChoice (change)="choose(list)">
          @for (language of languages(); track language.id) {
            <option [selected]="language === inUse()" [attr.selected]="language === inUse() ? '' : null">
              {{ 'global.languages.' + language.codeRegion | translate }}
            </option>
          }
        </select>
      </label>
    }
  `,
  styles: `
    @use '../../shared/forms/plain-select' as *;

    label {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      padding: var(--space-2) var(--space-3);
    }

    i {
      width: 1.25em;
      flex: none;
      color: var(--ink-soft);
      text-align: center;
    }

    select {
      @include plain-select;

      width: 100%;
    }
  `,
})
export class LanguageChoiceComponent {
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);

  /**
   * Tells the parent that a choice was made, not that the language has changed.
   */
  readonly chosen = output();

  protected readonly languages = computed(() => this.clubsService.getClubLanguages().filter(({ active }) => active));
  /**
   * Looked up by id so that the result is an element of `languages()`, which the template and
   * `indexOf` compare by identity. It is undefined if the language in use is not active, and the
   * list then shows no selection.
   */
  protected readonly inUse = computed(() =>
    this.languages().find(({ id }) => id === this.clubsService.getLanguageInUse()?.id),
  );

  protected choose(list: HTMLSelectElement): void {
    const lastLanguage = this.clubsService.getLanguageInUseCode();
    // The options follow the order of `languages()`, so the index fits both. It must be read
    // before the reset below: with the first of two languages in use, picking the second reads
    // index 1, and then the list returns to 0.
    const language = this.languages()[list.selectedIndex];
    // The user may still refuse to leave the page, which keeps the language.
    list.selectedIndex = this.languages().indexOf(this.inUse()!);
    // Outputs emit synchronously, so the parent has reacted before the broadcast goes out.
    this.chosen.emit();
    this.appService.broadcast('changeLanguage', { lastLanguage, language });
  }
}
