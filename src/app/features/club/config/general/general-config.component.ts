/*
 * Edits two records side by side, the club's settings and its modules, and saves both with one
 * action. Each has a `recordEditor` that loads it, fills its form and saves it, and `sending`
 * joins the two into one submission. `page` loads the lists for the selects and the languages,
 * while the seasons follow the chosen season type in a resource of their own. The page is ready
 * once `page` and both editors are; the seasons may still be loading then.
 */
import {
  Component,
  computed,
  effect,
  EnvironmentInjector,
  inject,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { forkJoin, map, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import type { ModulesAnswer } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { ClubLanguagesComponent } from './club-languages.component';
import { ClubModulesComponent } from './club-modules.component';
import { automaticSeason, moduleRowsOf, modulesBody, modulesByName, settingsOf } from './general-settings';
import type { ClubModuleRow, ModulesByName } from './general-settings';

const errorKeys = {
  ECURRENCYDECIMALS: 'module.club_settings.currency_decimals_error',
  default: 'module.club_settings.general_save_error',
};

/** The club's season, currency, permissions, languages and modules. */
@Component({
  selector: 'app-general-config',
  imports: [
    ClubLanguagesComponent,
    ClubModulesComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MatSlideToggle,
    MatTooltip,
  ],
  templateUrl: './general-config.component.html',
  styleUrl: '../../settings-page.scss',
})
export default class GeneralConfigComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(EnvironmentInjector);

  protected readonly automaticSeason = automaticSeason;
  protected readonly isSuperAdmin = this.authService.isSuperAdmin();
  protected readonly isFed = this.clubsService.isType(['FED']);
  private readonly isClubChild = !!this.clubsService.getClubData()?.clubOwnerId;

  /**
   * The keys that `settingsOf` returns for an empty record decide which controls exist, so a new
   * setting starts there.
   */
  protected readonly form = inject(NonNullableFormBuilder).group(settingsOf({}));
  protected readonly settings = recordEditor('club', {
    load: () => this.apiClubConfigService.getClubConfig(true),
    form: this.form,
    values: settingsOf,
  });
  protected readonly moduleRows = signal<ClubModuleRow[]>([]);
  protected readonly modules = recordEditor('club', {
    load: () => this.loadModules(),
    form: {
      // The modules live in a signal instead of a form group; these two methods give the editor
      // what it uses of a form.
      getRawValue: () => modulesByName(this.moduleRows()),
      // Merges by name: rows a and b patched with a new b and a c become a, the new b, c. Rows
      // that the patch does not name stay.
      patchValue: (modules) => this.moduleRows.update((rows) => Object.values({ ...modulesByName(rows), ...modules })),
    },
    values: (answer) => this.modulesOf(answer),
  });
  protected readonly sending = submission(this.form, {
    // Values set in code leave a form pristine, so the settings count as changed only after an
    // edit by the user. The modules have no such mark, and their comparison decides alone.
    isChanged: () => (this.form.dirty && this.settings.isChanged()) || this.modules.isChanged(),
  });

  /**
   * Loads once, as there are no params to follow and signals read on the way do not become
   * dependencies.
   */
  protected readonly page = rxResource({ stream: () => untracked(() => this.load()) });
  protected readonly parts = [this.page, this.settings, this.modules];
  protected readonly isReady = computed(
    () => this.page.hasValue() && this.settings.isReady() && this.modules.isReady(),
  );
  /**
   * Follows the stored settings but can be set by `changeSeasonType`; newly stored settings set it
   * back to their own type.
   */
  private readonly seasonType = linkedSignal(() => this.settings.stored()?.seasonTypes?.code);
  /**
   * Without a season type nothing is requested, and the season control stays disabled.
   */
  protected readonly seasons = rxResource({
    params: this.seasonType,
    stream: ({ params }) => untracked(() => this.apiSeasonsService.getSeasons(params)),
  });

  constructor() {
    usePage({ title: 'global.common.general_configuration' });
    // A season can be chosen only while its list is there. Disabling takes the control out of
    // `value`, but `getRawValue` still includes it.
    effect(() => this.form.controls.season[this.seasons.hasValue() ? 'enable' : 'disable']());
  }

  protected changeSeasonType(code: string): void {
    // A season of the former type need not exist in the new one, so the choice falls back to the
    // automatic season before the other list is loaded.
    this.form.controls.season.setValue(automaticSeason);
    this.seasonType.set(code);
  }

  protected async saveConfig(): Promise<void> {
    // Both requests start together, and success is shown only if both go through. A failure of one
    // does not call back the other.
    const isSaved = await this.sending.run(() => Promise.all([this.sendSettings(), this.sendModules()]), errorKeys);
    if (isSaved) showSuccess(this.injector, 'module.club_settings.general_save_success');
  }

  private load() {
    // Gives a result only when all four have completed, and fails if one fails. `of([])` completes
    // at once and keeps the shape the same for users who are not super admins.
    return forkJoin({
      currencies: this.apiAccountingService.getCurrencies(),
      seasonTypes: this.isSuperAdmin ? this.apiSeasonsService.getSeasonTypes() : of([]),
      languages: this.isSuperAdmin ? this.apiClubConfigService.getLanguages() : of([]),
      clubLanguages: this.apiClubConfigService.getClubLanguages(undefined, this.isSuperAdmin),
    });
  }

  private loadModules() {
    const held = this.clubsService.getClubData()?.clubModules;
    // Null means that there are no modules to edit here: none are held, the user is no
    // administrator, or the club has an owner club. `sendModules` then finds nothing stored and
    // sends nothing.
    if (!held || !this.authService.isAdministrator() || this.isClubChild) return null;
    return this.apiClubConfigService.getModules(Object.keys(held)).pipe(map((answer) => answer!));
  }

  private async sendModules(): Promise<void> {
    const api = this.apiClubConfigService;
    if (this.modules.stored())
      await this.modules.save((modules, present) =>
        api.updateClubModules({ modules: modulesBody(modules, present!, this.modulesOf(present!)) }),
      );
  }

  /**
   * Used for filling the rows and again on saving, so both sides have the same shape.
   */
  private modulesOf(answer: ModulesAnswer): ModulesByName {
    return modulesByName(moduleRowsOf(answer, this.isSuperAdmin, (name) => this.clubsService.hasActiveModule(name)));
  }

  private sendSettings() {
    // The fields taken out here are renamed or sent only to some; the others go as they are. The
    // automatic season is sent as null. The language comes from the present record, with `ES` for
    // code and region if it has no code. Where a condition is false, spreading it adds no key, so
    // a club that is not `FED` does not send `hideClubPubUser` at all.
    return this.settings.save(({ season, seasonType, hideClubPubUser, ...settings }, present) =>
      this.apiClubConfigService.updateClubConfig({
        ...settings,
        seasonId: season === automaticSeason ? null : season,
        languageCode: present!.languageCode || 'ES',
        languageRegion: present!.languageCode ? present!.languageRegion : 'ES',
        ...(this.isSuperAdmin && { seasonType }),
        ...(this.isFed && { hideClubPubUser }),
      }),
    );
  }
}
