/*
 * Shows a calendar of a person's teams, narrowed by four filters: season, kind, role and team.
 * Seasons and roles decide which teams are loaded; the teams found fill the last filter and start
 * out all selected. Kinds and teams then decide which entry sources the grid receives, without
 * loading the teams again. The filters share one template, placed in an expansion panel on mobile,
 * and each writes straight into the signal that the rest derives from.
 */
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { hasEnded } from '@core/days/seasons';
import { loaded } from '@core/loaded';
import type { Hex, Id, RoleCode } from '@core/records';
import { instantOf, isTraining, nameOfKind } from '@features/calendar/shared/entries';
import type { CalendarDisplayEvent } from '@features/calendar/shared/entries';
import { CalendarGridComponent } from '@features/calendar/shared/grid/calendar-grid.component';
import { EntrySources, provideEntrySources } from '@features/calendar/shared/grid/entry-sources.service';
import type { EntrySource } from '@features/calendar/shared/grid/entry-sources.service';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { NgTemplateOutlet } from '@angular/common';
import { MatExpansionPanel, MatExpansionPanelHeader } from '@angular/material/expansion';
import { seasonsResource } from '@communications/seasons-resource';

/**
 * These are both the options of the role filter and its starting choice, so a role added here is
 * also requested by default.
 */
const roleOptions: { id: RoleCode; name: string }[] = [
  { id: 'PLA', name: 'global.common.player' },
  { id: 'COA', name: 'global.common.coach' },
  { id: 'COO', name: 'global.common.coordinator' },
  { id: 'TFN', name: 'global.common.fans' },
  { id: 'TUT', name: 'global.common.tutor' },
];

/** The games, trainings and birthdays of the teams in which a person has a role. */
@Component({
  selector: 'app-user-calendar',
  imports: [
    CalendarGridComponent,
    FormFields,
    LoadStateComponent,
    MatExpansionPanel,
    MatExpansionPanelHeader,
    MatOption,
    MatSelect,
    NgTemplateOutlet,
    PersonHeadingComponent,
  ],
  template: `
    <app-person-heading text="global.calendar.my_calendar" />
    <ng-template #fields>
      <div class="filters">
        @for (filter of filters; track filter.label) {
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ filter.label | translate }}</mat-label>
            <mat-select multiple [value]="filter.chosen()" (valueChange)="filter.chosen.set($event)">
              @for (option of filter.options(); track option.id) {
                <mat-option [value]="option.id">{{ option.name | translate }}</mat-option>
              }
            </mat-select>
          </mat-form-field>
        }
      </div>
    </ng-template>
    @if (seasons.hasValue()) {
      @if (globalVars.isMobile()) {
        <mat-expansion-panel>
          <mat-expansion-panel-header>{{ 'global.common.filters' | translate }}</mat-expansion-panel-header>
          <ng-container [ngTemplateOutlet]="fields" />
        </mat-expansion-panel>
      } @else {
        <ng-container [ngTemplateOutlet]="fields" />
      }
      @if (found.error()) {
        <app-load-state size="small" [of]="found" />
      }
      <app-calendar-grid [sources]="sources()" [colourOf]="colourOf" [teamNames]="teamNames()" />
    } @else {
      <app-load-state [of]="seasons" />
    }
  `,
  providers: [provideEntrySources()],
  styleUrl: '../../person/person.scss',
  styles:
    '.filters { display: grid; gap: var(--space-3); grid-template-columns: repeat(auto-fit, minmax(180px, 1fr)); padding-top: var(--space-2); }',
})
export default class UserCalendarComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly entrySources = inject(EntrySources);
  private readonly user = usePersonPage('global.calendar.my_calendar').user;
  protected readonly globalVars = inject(GlobalVars);

  protected readonly seasons = seasonsResource();
  /**
   * Starts with the person's own seasons and can be overwritten by the filter. It is empty until
   * the seasons have loaded, and is worked out again if they change, which discards a choice made
   * by hand.
   */
  private readonly seasonIds = linkedSignal(() => (loaded(this.seasons)?.own ?? []).map(({ id }) => id));
  private readonly kinds = this.entrySources.kindsOfTeams();
  private readonly chosenKinds = signal(this.kinds);
  private readonly roleCodes = signal(roleOptions.map(({ id }) => id));

  /**
   * Runs again whenever the chosen seasons or roles change. The first run, before the seasons are
   * there, has no season ids and so ends without a request.
   */
  protected readonly found = resource({
    params: () => ({ seasonIds: this.seasonIds(), codes: this.roleCodes() }),
    loader: ({ params }) => this.loadTeams(params.codes, params.seasonIds),
  });
  private readonly teamOptions = computed(() => loaded(this.found)?.teams ?? []);
  /**
   * Covers the selected teams only, and uses the bare team name rather than the option name with
   * the season in brackets.
   */
  protected readonly teamNames = computed(
    () =>
      new Map(this.teamOptions().flatMap(({ id, team }) => (this.teamIds().includes(id) ? [[id, team] as const] : []))),
  );
  /** Any change of season, kind or role selects all teams again. */
  private readonly teamIds = linkedSignal(() => {
    // The value is not used; reading it makes the signal depend on the kinds, which the line below
    // would not do.
    this.chosenKinds();
    return this.teamOptions().map(({ id }) => id);
  });

  /**
   * Every chosen entry is a writable signal, as the template calls set on it with the array from
   * the select. Options are callable, whether signals or plain functions, so the template treats
   * all four filters alike.
   */
  protected readonly filters = [
    {
      label: 'global.placeholder.season',
      chosen: this.seasonIds,
      options: computed(() =>
        (loaded(this.seasons)?.all ?? []).map((season) => ({ id: season.id, name: season.title })),
      ),
    },
    {
      label: 'global.common.types',
      chosen: this.chosenKinds,
      options: () => this.kinds.map((id) => ({ id, name: nameOfKind(id) })),
    },
    { label: 'global.common.roles', chosen: this.roleCodes, options: () => roleOptions },
    { label: 'global.common.teams', chosen: this.teamIds, options: this.teamOptions },
  ];

  protected readonly sources = computed(() => {
    // Null means that the teams are not known yet, while an empty list means that there is nothing
    // to show. Without this line, a change of season would build sources from an empty or outdated
    // set of teams.
    if (this.found.isLoading()) return null;
    const ids = this.teamIds();
    if (!ids.length) return [];
    // The keys must match the kinds that kindsOfTeams returns, because the chosen kinds look up
    // their source by name below.
    const byKind = {
      games: this.entrySources.games(ids),
      trainings: this.trainings(ids),
      birthdates: this.entrySources.birthdays(ids),
    };
    return this.chosenKinds().map((name) => byKind[name]);
  });

  /**
   * An arrow function in a field, so that it keeps its this when the grid calls it, and the
   * binding passes the same reference each time. Entries without a team, or with a team that has
   * no colour, give undefined.
   */
  protected readonly colourOf = ({ extendedProps }: CalendarDisplayEvent) =>
    'teamId' in extendedProps && extendedProps.teamId
      ? loaded(this.found)?.colours[extendedProps.teamId]?.color
      : undefined;

  /** A series often has no end. Whoever has a team of the next season no longer trains with the one before. */
  private trainings(teamIds: Id[]): EntrySource {
    const load = this.entrySources.trainings(teamIds);
    const seasons = new Map(this.teamOptions().map(({ id, season }) => [id, season]));
    // Taken over all teams found, not just the selected ones, so deselecting the newer team does
    // not bring the old trainings back. A team without a season, or with an unreadable start,
    // counts as 0.
    const latest = Math.max(...[...seasons.values()].map((season) => Date.parse(season?.start ?? '') || 0));
    // Drops a training only if it is part of a series, its season began before the latest one, and
    // that season had ended by the time the training starts. With teams of one season only, no
    // start lies before the latest, so nothing is dropped; single trainings and teams without a
    // known season are kept as well.
    const isOver = (entry: CalendarDisplayEvent) => {
      const season = isTraining(entry) && seasons.get(entry.extendedProps.teamId);
      return (
        season &&
        Date.parse(season.start) < latest &&
        !!entry.extendedProps.calendarEvent.recurringEventId &&
        hasEnded(season, instantOf(entry.start).getTime())
      );
    };
    // Wraps the original source instead of replacing it: the grid still asks for one window at a
    // time, and the filter runs on each answer.
    return async (window) => (await load(window)).filter((training) => !isOver(training));
  }

  private async loadTeams(codes: RoleCode[], seasonIds: Id[]) {
    // With no role or no season chosen this is 0, so no request is made and the result is an empty
    // set of teams.
    const asked = codes.length && seasonIds.length;
    // The set removes repeated ids, so a team returned more than once is asked for and listed only
    // once.
    const ids = [
      ...new Set(asked ? await firstValueFrom(this.apiUsersService.getTeamsByRol(codes, this.user.id, seasonIds)) : []),
    ];
    const noColours: Record<Id, { color: Hex }> = {};
    // Both requests need only the ids, so they run side by side; if either fails, the whole load
    // fails and the template shows the error above the grid.
    const [colours, found] = await Promise.all([
      ids.length ? firstValueFrom(this.apiTeamsService.getTeamColors(ids)) : noColours,
      // Read one by one, a single hidden team would be refused, and leave the whole calendar empty.
      ids.length ? firstValueFrom(this.apiTeamsService.getTeamsByIds(ids)) : [],
    ]);
    const teams = found.map(({ id, name, seasonId }) => {
      // The seasons are already loaded here: there are team ids only if season ids were chosen,
      // and those come from the same resource. A team whose season is not in the list keeps its
      // plain name.
      const season = loaded(this.seasons)?.all.find((one) => one.id === seasonId);
      return { id, team: name, name: season ? `${name} (${season.title})` : name, season };
    });
    return { colours, teams };
  }
}
