/*
 * Lets the user add, switch, remove and choose the default among the club's languages. Switching,
 * removing and choosing go through `send`, which shows the change while its request runs and
 * stores it after the answer; adding waits, because the new record comes from the answer. `store`
 * is the one place here that writes the shared list in `ClubsService`, and it also moves the
 * application to the default language when the one in use is no longer active.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslateService } from '@ngx-translate/core';
import { defer, map, of, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { optimistic } from '@core/optimistic';
import type { ClubLanguageRecord, Id, LanguageRecord } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LabelPipe } from '@shared/text/label.pipe';

/**
 * Has to return a new list and leave the given one alone, since `send` uses the same change for
 * the display and for the stored list.
 */
type Change = (languages: ClubLanguageRecord[]) => ClubLanguageRecord[];

/** The club's languages. Each change is sent as it is made. */
@Component({
  selector: 'app-club-languages',
  imports: [FormFields, IconButtonComponent, LabelPipe, MatButton, MatOption, MatSelect, MatSlideToggle],
  templateUrl: './club-languages.component.html',
  styleUrl: './club-languages.component.scss',
})
export class ClubLanguagesComponent {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  /** Every language of the platform. */
  readonly languages = input.required<LanguageRecord[]>();

  protected readonly clubLanguages = optimistic<ClubLanguageRecord[]>(() => this.clubsService.getClubLanguages());

  /**
   * The code `pt` with the region `BR` gives `global.languages.pt-BR`; without a region it gives
   * `global.languages.pt`.
   */
  protected nameOf({ code, region }: LanguageRecord): string {
    return 'global.languages.' + (region ? `${code}-${region}` : code);
  }

  /**
   * Compares the code without the region, just as `addLanguage` sends the code alone.
   */
  protected checkLanguageSelection({ code }: LanguageRecord): boolean {
    return this.clubLanguages.shown().some(({ languageCode }) => languageCode === code);
  }

  protected async addLanguage(select: MatSelect): Promise<void> {
    // The arrow keys also choose in a closed select, which would add a language at each press.
    if (!select.panelOpen) {
      // Takes back the choice made by the key press; the user then chooses in the open panel.
      select.value = null;
      return select.open();
    }
    const { code }: LanguageRecord = select.value;
    // A new language starts switched off, so adding it does not yet offer it to visitors.
    const adding = this.apiClubConfigService.createLanguage({ code, active: false });
    await attemptWithDialog(this.injector, adding.pipe(tap((added) => this.store((all) => [...all, added]))));
    select.value = null;
  }

  protected setActiveLanguage({ id, languageCode: code }: ClubLanguageRecord, active: boolean): Promise<void> {
    // The update also carries `default`, so the present flag is read first and sent back as it is.
    // Switching off the default language ends in a refusal before any update is sent.
    const sending = this.isDefault(id, active).pipe(
      switchMap((isDefault) => this.apiClubConfigService.updateLanguage(id, { active, default: isDefault, code })),
    );
    return this.send(sending, (all) => all.map((other) => (other.id === id ? { ...other, active } : other)));
  }

  protected selectAsDefaultLanguage({ id, languageCode }: ClubLanguageRecord): Promise<void> {
    const body = { active: true, default: true, code: languageCode };
    // The request names only the new default, while the local change also takes the mark from the
    // others. If A is the default and B is off, choosing B leaves A on without the mark and B on
    // with it.
    return this.send(this.apiClubConfigService.updateLanguage(id, body), (all) =>
      all.map((other) => ({ ...other, default: other.id === id, active: other.active || other.id === id })),
    );
  }

  protected async removeLanguage({ id, language }: ClubLanguageRecord): Promise<void> {
    const subject = this.translate.instant(this.nameOf(language));
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject }))) return;
    // There is nothing to delete on the server for this id, so `of({})` takes the place of the
    // answer and the language just leaves the list.
    const existsOnlyHere = id === '-1';
    // Called for its refusal alone: the default language cannot be removed, and the returned flag
    // is not used.
    const removing = this.isDefault(id, false).pipe(switchMap(() => this.apiClubConfigService.deleteLanguage(id)));
    await this.send(existsOnlyHere ? of({}) : removing, (all) => all.filter((other) => other.id !== id));
  }

  /** Reads the languages again, because one that somebody has made the default meanwhile has to stay on. */
  private isDefault(id: Id, staysOn: boolean): Observable<boolean> {
    // `defer` puts off the reading until something subscribes. `removeLanguage` builds this
    // request even when it does not use it.
    return defer(() => beforeSave(this.apiClubConfigService.getClubLanguages(undefined, true))).pipe(
      map((all) => {
        // A language that is missing from the fresh list counts as not being the default.
        const isDefault = !!all.find((language) => language.id === id)?.default;
        // Throwing inside `map` fails the stream, so the `switchMap` of the caller never sends its
        // request.
        if (isDefault && !staysOn) throw new Refused('module.club_settings.default_language_stays');
        return isDefault;
      }),
    );
  }

  private async send(request: Observable<unknown>, change: Change): Promise<void> {
    // The list is stored while the change is still on display, so the old state does not reappear
    // in between. A change must therefore give the same result when applied twice, as the present
    // ones do.
    const storing = request.pipe(tap(() => this.store(change)));
    await this.clubLanguages.during(change, () => attemptWithDialog(this.injector, storing));
  }

  private store(change: Change): void {
    // Applies the change to the list held at this moment, not at the click, so other changes
    // stored meanwhile are kept.
    this.clubsService.setClubLanguages(change(this.clubsService.getClubLanguages()));
    // Addresses in a language that the club no longer offers lead nowhere.
    const lastLanguage = this.clubsService.getLanguageInUseCode();
    const language = this.clubsService.getDefaultLanguage();
    // Without a default language there is nowhere to move to, and nothing is broadcast.
    if (language && !this.clubsService.getActiveLanguageCodes().includes(lastLanguage)) {
      this.appService.broadcast('changeLanguage', { lastLanguage, language });
    }
  }
}
