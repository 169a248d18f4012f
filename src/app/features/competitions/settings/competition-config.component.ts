import { Component, computed, inject, Injector, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatExpansionPanel, MatExpansionPanelHeader, MatExpansionPanelTitle } from '@angular/material/expansion';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, from, map, mergeMap, toArray } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { loadSeasons } from '@communications/seasons-resource';
import type { Seasons } from '@communications/seasons-resource';
import type { ClubConfigRecord, Id, OrganizationRecord } from '@core/records';
import { loaded } from '@features/games/shared/loaded';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { heldIn, recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { OrganizerStandingsComponent } from './organizer-standings.component';
import { classificationSettings, derived, isChanged, onTopOf, organizerChoice } from './standings-choices';
import type { OrganizerChoice } from './standings-choices';

type Switches = ReturnType<typeof switchesOf>;

const switchesOf = (config: Partial<ClubConfigRecord>) => ({
  gamesWidgetActivation: !!config.gamesWidgetActivation,
  gamesMenuActivation: !!config.gamesMenuActivation,
  fullCompetitionClassification: !!config.fullCompetitionClassification,
});

/** What the club's site shows of games and standings. */
@Component({
  selector: 'app-competition-config',
  imports: [
    FormActionsComponent,
    LoadStateComponent,
    MatCheckbox,
    MatExpansionPanel,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
    MatSlideToggle,
    OrganizerStandingsComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-config.component.html',
  styleUrl: './competition-config.component.scss',
})
export default class CompetitionConfigComponent {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly injector = inject(Injector);

  protected readonly switches = signal(switchesOf({}));
  private readonly config = recordEditor('club', {
    load: () => this.apiClubConfigService.getClubConfig(true),
    form: heldIn(this.switches),
    values: switchesOf,
  });
  protected readonly siteSwitches = [
    { text: 'module.competition.game_widget', name: 'gamesWidgetActivation' },
    { text: 'module.competition.game_page', name: 'gamesMenuActivation' },
  ] as const;
  protected readonly fullClassification = computed(() => this.switches().fullCompetitionClassification);

  /** Whether each section plays competitions. */
  protected readonly plays = signal<Record<Id, boolean>>({});
  protected readonly sections = recordEditor('section', {
    load: () => this.apiSectionsService.getAllSections(true).pipe(map((all) => ({ all }))),
    form: heldIn(this.plays),
    values: ({ all }) => Object.fromEntries(all.map(({ id, hasCompetition }) => [id, hasCompetition])),
  });

  protected readonly lists = rxResource({
    stream: () =>
      forkJoin({
        organizers: this.apiOrganizationsService.getOrganizations('private', true),
        seasons: loadSeasons(this.apiSeasonsService),
      }),
  });
  protected readonly parts = [this.config, this.sections, this.lists];
  protected readonly isReady = computed(
    () => this.config.isReady() && this.sections.isReady() && this.lists.hasValue(),
  );

  protected readonly stored = rxResource({
    params: () => loaded(this.lists),
    stream: ({ params }) => this.loadChoices(params.organizers ?? [], params.seasons),
  });
  private readonly storedChoices = linkedSignal(() => loaded(this.stored) ?? []);
  private readonly chosen = linkedSignal(() => loaded(this.stored) ?? []);
  /** While the organizers' panels are hidden, their boxes keep the values that were loaded or last shown. */
  protected readonly organizations = computed(() =>
    this.fullClassification() ? this.chosen() : this.chosen().map(derived),
  );

  protected readonly sending = submission();

  constructor() {
    usePage({ title: 'module.competition.competition_config' });
  }

  protected setSwitch(name: keyof Switches, isOn: boolean): void {
    this.switches.update((switches) => ({ ...switches, [name]: isOn }));
  }

  protected setSection(id: Id, isOn: boolean): void {
    this.plays.update((plays) => ({ ...plays, [id]: isOn }));
  }

  protected setFullClassification(isOn: boolean): void {
    this.chosen.set(this.organizations());
    this.setSwitch('fullCompetitionClassification', isOn);
  }

  protected setOrganizer(changed: OrganizerChoice): void {
    this.chosen.set(this.organizations().map((choice) => (choice.id === changed.id ? changed : choice)));
  }

  protected async saveConfig(): Promise<void> {
    const isSaved = await this.sending.run(async () => {
      await this.config.save((switches) => this.apiClubConfigService.updateClubConfig(switches));
      await this.sections.save((plays, present) => {
        const flags = present!.all.map(({ id }) => ({ id, hasCompetition: plays[id] }));
        return this.apiSectionsService.updateSectionCompetitionSettings(flags);
      });
      await this.saveStandings();
    }, 'global.competition.failed_save');
    if (isSaved) showSuccess(this.injector, 'global.competition.saved');
  }

  /** The platform replaces all choices of an organizer, so those of the changed ones are read again. */
  private async saveStandings(): Promise<void> {
    const choices = this.organizations();
    const before = new Map(this.storedChoices().map((choice) => [choice.id, choice]));
    const changed = choices.filter((choice) => isChanged(before.get(choice.id)!, choice));
    if (!changed.length) return;
    const organizers = await firstValueFrom(this.apiOrganizationsService.getOrganizations('private', true));
    const present = await firstValueFrom(
      this.loadChoices(
        organizers.filter(({ id }) => changed.some((choice) => choice.id === id)),
        this.lists.value()!.seasons,
      ),
    );
    const settings = present.map((choice) => {
      const merged = onTopOf(
        choice,
        before.get(choice.id)!,
        changed.find(({ id }) => id === choice.id)!,
      );
      return classificationSettings(this.fullClassification() ? merged : derived(merged));
    });
    await firstValueFrom(this.apiOrganizationsService.updateOrganizationClassificationSettings(settings));
    this.storedChoices.set(choices);
  }

  /** Asks for six seasons of organizers at a time, because a club may have dozens of these pairs. */
  private loadChoices(organizers: OrganizationRecord[], { all, shown }: Seasons): Observable<OrganizerChoice[]> {
    return from(organizers.flatMap((organizer) => all.map((season) => ({ organizer, season })))).pipe(
      mergeMap(({ organizer, season }, place) => {
        const request = this.apiCompetitionsService.getOrganizationCompetitions(organizer.id, null, season.id);
        return request.pipe(map((competitions) => ({ place, organizer, season, competitions })));
      }, 6),
      toArray(),
      map((found) => {
        found.sort((a, b) => a.place - b.place);
        const ofOrganizer = (one: OrganizationRecord) => found.filter(({ organizer }) => organizer === one);
        return organizers
          .map((organizer) => organizerChoice(organizer, ofOrganizer(organizer), shown?.id))
          .filter((choice) => choice !== null);
      }),
    );
  }
}
