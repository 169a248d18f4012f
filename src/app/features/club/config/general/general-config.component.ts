import {
  Component,
  effect,
  EnvironmentInjector,
  inject,
  runInInjectionContext,
  signal,
  untracked,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import type { ClubConfigRecord, Currency, ModulesAnswer } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AdminNavigationModel } from '@layout/navigation/admin-navigation-model';
import { NavigationService } from '@layout/navigation/navigation.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { ClubLanguagesComponent } from './club-languages.component';
import { ClubModulesComponent } from './club-modules.component';
import { automaticSeason, configChanges, moduleChanges, moduleRowsOf, settingsOf } from './general-settings';
import type { ClubModuleRow } from './general-settings';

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
    TranslatePipe,
  ],
  templateUrl: './general-config.component.html',
  styleUrl: '../../settings-page.scss',
})
export class GeneralConfigComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly navigationService = inject(NavigationService);
  private readonly injector = inject(EnvironmentInjector);

  protected readonly automaticSeason = automaticSeason;
  protected readonly isSuperAdmin = this.authService.isSuperAdmin();
  protected readonly isFed = this.clubsService.isType(['FED']);
  private readonly isClubChild = !!this.clubsService.getClubData()?.clubOwnerId;

  private stored = { settings: settingsOf({}), modules: [] as ClubModuleRow[] };
  protected readonly form = inject(NonNullableFormBuilder).group(this.stored.settings);
  protected readonly modules = signal<ClubModuleRow[]>([]);
  protected readonly sending = submission(this.form);

  protected readonly page = rxResource({ stream: () => untracked(() => this.load()) });
  private readonly seasonType = signal(this.clubsService.getClubData()?.clubConfig?.seasonTypes?.code);
  protected readonly seasons = rxResource({
    params: this.seasonType,
    stream: ({ params }) => untracked(() => this.apiSeasonsService.getSeasons(params)),
  });

  constructor() {
    usePage({ title: 'global.common.general_configuration' });
    effect(() => {
      if (!this.page.hasValue()) return;
      const { config, currencies, modules } = this.page.value();
      untracked(() => this.fill(config, currencies, modules));
    });
    effect(() => this.form.controls.season[this.seasons.hasValue() ? 'enable' : 'disable']());
  }

  protected changeSeasonType(code: string): void {
    this.form.controls.season.setValue(automaticSeason);
    this.seasonType.set(code);
  }

  protected async saveConfig(): Promise<void> {
    const isSaved = await this.sending.run(async () => {
      const modules = this.modules();
      await Promise.all([this.sendSettings(), this.sendModules(modules)]);
      await this.apply(modules);
    }, errorKeys);
    if (isSaved) showSuccess(this.injector, 'module.club_settings.general_save_success');
  }

  private load() {
    const showsModules = this.authService.isAdministrator() && !this.isClubChild;
    const names = Object.keys(this.clubsService.getClubData()?.clubModules ?? {});
    return forkJoin({
      currencies: this.apiAccountingService.getCurrencies(),
      config: this.apiClubConfigService.getClubConfig(),
      modules: showsModules ? this.apiClubConfigService.getModules(names) : of(undefined),
      seasonTypes: this.isSuperAdmin ? this.apiSeasonsService.getSeasonTypes() : of([]),
      languages: this.isSuperAdmin ? this.apiClubConfigService.getLanguages() : of([]),
      clubLanguages: this.apiClubConfigService.getClubLanguages(),
    });
  }

  private fill(config: ClubConfigRecord, currencies: Currency[], answer?: ModulesAnswer): void {
    const [settings, modules] = [settingsOf(config), moduleRowsOf(answer, this.isSuperAdmin)];
    this.stored = { settings, modules };
    this.form.reset({ ...settings, currency: settings.currency || (currencies[0]?.iso ?? '') });
    this.modules.set(modules);
    this.seasonType.set(settings.seasonType);
  }

  // One of the two requests may succeed alone, so each records for itself what is stored now.

  private async sendSettings(): Promise<void> {
    const settings = this.form.getRawValue();
    const changes = configChanges(this.stored.settings, settings);
    if (Object.keys(changes).length) await firstValueFrom(this.apiClubConfigService.updateClubConfig(changes));
    this.stored.settings = settings;
  }

  private async sendModules(rows: ClubModuleRow[]): Promise<void> {
    const modules = moduleChanges(this.stored.modules, rows);
    if (modules.length) await firstValueFrom(this.apiClubConfigService.updateClubModules({ modules }));
    this.stored.modules = rows;
  }

  private async apply(rows: ClubModuleRow[]): Promise<void> {
    const held = this.clubsService.getClubData()?.clubModules;
    const states = Object.fromEntries(rows.map(({ column, status }) => [column, status]));
    if (held) this.clubsService.updateDataModules({ ...held, ...states });
    try {
      this.clubsService.updateDataConfig(await this.readConfig());
    } finally {
      // The menu depends on the permissions as well as on the modules, so it comes last.
      this.rebuildMenu();
    }
  }

  /** The client asks the server only while no configuration is held. The old one serves until the answer arrives. */
  private readConfig(): Promise<ClubConfigRecord> {
    const held = this.clubsService.getClubData()?.clubConfig ?? null;
    this.clubsService.updateDataConfig(null);
    const reading = this.apiClubConfigService.getClubConfig();
    this.clubsService.updateDataConfig(held);
    return firstValueFrom(reading);
  }

  private rebuildMenu(): void {
    // The user may have left for a page with another menu during the save.
    if (!this.navigationService.holds(AdminNavigationModel)) return;
    this.navigationService.setNavigationModel(runInInjectionContext(this.injector, () => new AdminNavigationModel()));
  }
}
