/*
 * Edits three records on one page: the club's switches, the sections that play competitions, and
 * the standings of each organizer. Each has a `recordEditor` that reads and writes a signal, the
 * setters replace the signal's value, and `saveConfig` saves the records one after the other
 * within one submission. The standings are nested, so `boxesOf` flattens them for the editor and
 * `withBoxes` puts the flat values back into `chosen`. `organizations` is the view of `chosen` in
 * which the master and season boxes follow the competitions while full classification is off.
 */
import { Component, computed, inject, Injector, linkedSignal, signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatExpansionPanel, MatExpansionPanelHeader, MatExpansionPanelTitle } from '@angular/material/expansion';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { defaultIfEmpty, forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { loadSeasons } from '@communications/seasons-resource';
import type { Seasons } from '@communications/seasons-resource';
import type { ClubConfigRecord, Id, OrganizationRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { isSame } from '@shared/forms/changes';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { heldIn, recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { OrganizerStandingsComponent } from './organizer-standings.component';
import { boxesOf, classificationSettings, derived, organizerChoice, withBoxes } from './standings-choices';
import type { Boxes, OrganizerChoice } from './standings-choices';

type Switches = ReturnType<typeof switchesOf>;

/**
 * Picks three flags from the config and turns missing ones into false, so `switchesOf({})` gives a
 * complete set before anything has loaded.
 */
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
    // A section without the flag counts as not playing: ids 3 and 4, with only 4 flagged, give
    // false for 3 and true for 4.
    values: ({ all }) => Object.fromEntries(all.map(({ id, hasCompetition }) => [id, !!hasCompetition])),
  });

  protected readonly parts = [this.config, this.sections];
  /**
   * Covers the config and the sections only. The standings need a request for each organizer and
   * do not hold this back.
   */
  protected readonly isReady = computed(() => this.config.isReady() && this.sections.isReady());

  /** The season on screen stays the same while the boxes are read again. */
  private readonly chosen: WritableSignal<OrganizerChoice[]> = linkedSignal({
    // `standings` is assigned further down, which works because a linked signal runs its source
    // only when it is read. Until choices are stored, the list is empty.
    source: () => this.standings.stored()?.choices ?? [],
    // Newly stored choices replace the boxes held here, and only the season is carried over,
    // matched by organizer id. With season 5 on screen and 8 in the new data, 5 stays; an
    // organizer that was not in the list before starts with its own season.
    computation: (choices, previous) =>
      choices.map((choice) => ({
        ...choice,
        season: previous?.value.find(({ id }) => id === choice.id)?.season ?? choice.season,
      })),
  });
  protected readonly standings = recordEditor('competition', {
    load: () => this.loadChoices(),
    form: {
      // Stands in for a form group: the editor sees flat boxes, so picking another season on
      // screen does not count as a change.
      getRawValue: () => boxesOf(this.chosen()),
      // The patch must hold a box for every organizer, season and competition in `chosen`, since
      // `withBoxes` looks each one up and a missing key would become undefined.
      patchValue: (boxes: Partial<Boxes>) => this.chosen.update((choices) => withBoxes(choices, boxes as Boxes)),
    },
    values: ({ choices }) => boxesOf(choices),
  });
  /** While the organizers' panels are hidden, their boxes keep the values that were loaded or last shown. */
  protected readonly organizations = computed(() =>
    this.fullClassification() ? this.chosen() : this.chosen().map(derived),
  );

  /**
   * No single form covers the page, so the three records are asked instead, and one changed record
   * is enough.
   */
  protected readonly sending = submission(null, {
    isChanged: () => [this.config, this.sections, this.standings].some((record) => record.isChanged()),
  });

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
    // This must come before the switch is set. While full classification is off, `organizations`
    // returns the derived boxes, and storing them makes them the starting point once it is on. In
    // the other order, `organizations` would already return `chosen` without deriving.
    this.chosen.set(this.organizations());
    this.setSwitch('fullCompetitionClassification', isOn);
  }

  protected setOrganizer(changed: OrganizerChoice): void {
    // Starts from `organizations`, so derived boxes of the other organizers are stored along with
    // the changed one.
    this.chosen.set(this.organizations().map((choice) => (choice.id === changed.id ? changed : choice)));
  }

  protected async saveConfig(): Promise<void> {
    // Each save is awaited before the next starts, so a rejected one keeps the later ones from
    // running, while those before it have already been sent.
    const isSaved = await this.sending.run(async () => {
      await this.config.save((switches) => this.apiClubConfigService.updateClubConfig(switches));
      await this.sections.save((plays, present) => {
        // The sections in `present` decide which ids are sent, and `plays` only supplies their
        // flags. The ids thus keep the form they have in the records, whereas keys of `plays` are
        // strings.
        const flags = present!.all.map(({ id }) => ({ id, hasCompetition: plays[id] }));
        return this.apiSectionsService.updateSectionCompetitionSettings(flags);
      });
      await this.saveStandings();
    }, 'global.competition.failed_save');
    if (isSaved) showSuccess(this.injector, 'global.competition.saved');
  }

  /** The platform replaces all choices of an organizer, so only those with a change are sent. */
  private async saveStandings(): Promise<void> {
    if (!this.standings.isChanged()) return;
    await this.standings.save((boxes, present) => {
      const { choices } = present!;
      const merged = withBoxes(choices, boxes);
      // Merging can combine competition flags from two sides, so with full classification off the
      // boxes that depend on them are worked out again from the merged result.
      const wanted = this.fullClassification() ? merged : merged.map(derived);
      // `withBoxes` and `map` keep the order, so `place` points to the same organizer in both
      // lists. Comparing the flat boxes leaves names and the season on screen out of it.
      const changed = wanted.filter((choice, place) => !isSame(boxesOf([choice]), boxesOf([choices[place]])));
      // A colleague may have made the same change.
      if (!changed.length) return of(null);
      return this.apiOrganizationsService.updateOrganizationClassificationSettings(changed.map(classificationSettings));
    });
  }

  private loadChoices(): Observable<{ choices: OrganizerChoice[] }> {
    // Organizers and seasons load together, since both are needed before any competitions can be
    // grouped. Without organizers the inner `forkJoin` completes without a value, and
    // `defaultIfEmpty` supplies the empty list. The final `flatMap` drops the null choices of
    // organizers that have no competition.
    return forkJoin([
      this.apiOrganizationsService.getOrganizations('private', true),
      loadSeasons(this.apiSeasonsService),
    ]).pipe(
      switchMap(([organizers, seasons]) => forkJoin((organizers ?? []).map((one) => this.choiceOf(one, seasons)))),
      defaultIfEmpty([]),
      map((choices) => ({ choices: choices.flatMap((choice) => choice ?? []) })),
    );
  }

  private choiceOf(organizer: OrganizationRecord, { all, shown }: Seasons): Observable<OrganizerChoice | null> {
    return this.apiCompetitionsService.getOrganizationCompetitions(organizer.id, null).pipe(
      map((found) => {
        // Pairs every known season with its competitions, even if there are none;
        // `organizerChoice` removes the empty ones. A competition whose season is not in `all` is
        // left out.
        const played = all.map((season) => ({
          season,
          competitions: found.filter(({ seasonId }) => seasonId === season.id),
        }));
        return organizerChoice(organizer, played, shown?.id);
      }),
    );
  }
}
