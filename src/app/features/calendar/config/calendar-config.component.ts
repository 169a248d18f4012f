/*
 * Backs the page on which a club switches attendance on and chooses whether it is taken in all
 * teams or only in ticked ones. The three switches live in `form`, which `config` fills and
 * submits; the ticks are kept apart in `ticked`. As soon as `attendanceTeams` turns false, the
 * teams are loaded, and `tree` groups them by section and season. A save sends switches and team
 * lists together, after it has read the teams again and merged the ticks with what the platform
 * holds by then.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, Injector, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonToShow } from '@core/days/seasons';
import { loaded } from '@core/loaded';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { isSame } from '@shared/forms/changes';
import { mergeList } from '@shared/forms/merge';
import { recordForm } from '@shared/forms/record-form';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { attendanceConfig, isListed } from '../attendance/attendance-scope';
import { clubLists } from '../team-picker';
import { tickedTeams } from '../ticked-teams';

/** Decides in which teams attendance is taken. */
@Component({
  selector: 'app-calendar-config',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    LoadStateComponent,
    MatCheckbox,
    MatIconButton,
    MatSlideToggle,
    NgTemplateOutlet,
    ReactiveFormsModule,
    SelectFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './calendar-config.component.html',
  styleUrl: './calendar-config.component.scss',
})
export class CalendarConfigComponent {
  private readonly apiCalendarService = inject(ApiCalendarService);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);

  protected readonly form = inject(NonNullableFormBuilder).group({
    attendance: false,
    attendanceTeams: false,
    notifyAttendance: false,
  });
  protected readonly isBlocked = computed(() => this.clubsService.getClubData()?.clubModules?.calendar === 'blocked');
  protected readonly lists = clubLists();
  protected readonly config = recordForm('club', {
    load: () => this.readSwitches(),
    form: this.form,
    // `readSwitches` spreads whatever the club's calendar settings hold, so the fields that belong
    // to the form are picked by name here.
    values: ({ attendance, attendanceTeams, notifyAttendance }) => ({ attendance, attendanceTeams, notifyAttendance }),
  });
  /** A club may have thousands of teams of past seasons, so they are loaded only where some are chosen. */
  protected readonly choosesTeams = signal(false);
  /**
   * A resource whose params are undefined stays idle, so `|| undefined` keeps the loader from
   * running while `choosesTeams` is false.
   */
  protected readonly teams = resource({
    params: () => this.choosesTeams() || undefined,
    loader: () => this.loadTeams(),
  });
  /**
   * Until the teams are there, nothing counts as ticked; once they are, the active ones are the
   * starting point.
   */
  protected readonly ticked = tickedTeams(() => loaded(this.teams)?.active ?? []);
  /** The teams that were ticked when the page was opened or last saved. */
  private readonly storedTicks = linkedSignal(() => loaded(this.teams)?.active.map(({ teamId }) => teamId) ?? []);

  /**
   * Sorted copies are compared, so the order of ticking doesn't matter: 7 then 3 equals a stored
   * 3, 7. The spreads matter, as `sort` would otherwise reorder the array inside the signal.
   */
  private readonly hasNewTicks = () => !isSame([...this.ticked.ids()].sort(), [...this.storedTicks()].sort());

  /** Sections and seasons without teams are left out. */
  protected readonly tree = computed(() => {
    // Must only be read once `lists` has its value. Missing teams are fine and give an empty tree.
    const [lists, teams] = [this.lists.value()!, loaded(this.teams)?.all ?? []];
    return lists.sections.flatMap((section) => {
      const ofSection = teams.filter(({ sectionId }) => sectionId === section.id);
      const seasons = lists.seasons
        .map((season) => ({ ...season, teams: ofSection.filter(({ seasonId }) => seasonId === season.id) }))
        .filter(({ teams }) => teams.length);
      if (!seasons.length) return [];
      // `seasons` can't be empty here, which is what the `!` relies on. The control and `isOpen`
      // are made anew whenever the lists or teams change, so the chosen season and the opened
      // sections then start afresh.
      const season = new FormControl(seasonToShow(seasons, lists.seasonId)!.id);
      return { ...section, seasons, season, teams: seasons.flatMap(({ teams }) => teams), isOpen: signal(false) };
    });
  });

  constructor() {
    usePage({ title: 'global.calendar.calendar_config' });
    // `storedTicks` is renewed only after a successful save, so while one is being sent the ticks
    // still look new. The busy check keeps the question away during that time.
    askBeforeLosing(() => !this.config.sending.busy() && this.hasNewTicks());
    // The signal never goes back to false, so the loaded teams and their ticks survive when the
    // user switches to all teams and back. A control doesn't emit its initial value, so the
    // `false` it is built with starts no loading.
    this.form.controls.attendanceTeams.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe((isForAll) => this.choosesTeams.update((chooses) => chooses || !isForAll));
  }

  protected save(): Promise<void> {
    const lists = this.lists.value()!;
    return this.config.submit(
      async (switches) => {
        // The platform replaces all lists, and somebody else may have ticked other teams.
        const { all, active } = await this.loadTeams();
        // Teams of a season that the lists don't contain are dropped before the body is built.
        const teams = all.filter(({ seasonId }) => lists.seasons.some(({ id }) => id === seasonId));
        const present = active.map(({ teamId }) => teamId);
        // Three states go into the merge: the ticks last loaded or saved, those on the page, and
        // those the platform has now. With 1, 2 stored, 1, 3 ticked and 1, 2, 4 present, the user
        // has added 3 and removed 2, while somebody else has added 4.
        const ticked = new Set(mergeList(this.storedTicks(), [...this.ticked.ids()], present));
        const body = attendanceConfig(switches, { ...lists, teams }, ticked);
        return firstValueFrom(this.apiCalendarService.updateCalendarConfig(body));
      },
      () => {
        // Makes the saved ticks the new point of comparison, so `hasNewTicks` turns false and the
        // next merge starts from here.
        this.storedTicks.set([...this.ticked.ids()]);
        showSuccess(this.injector, 'global.calendar.success_saving');
      },
      'global.calendar.error_saving',
    );
  }

  private readSwitches() {
    // The defaults are spread first, so a club without calendar settings, or with only some of
    // them, gets false for the rest.
    const off = { attendance: false, attendanceTeams: false, notifyAttendance: false };
    return this.apiClubConfigService.getClubConfig(true).pipe(map(({ calendar }) => ({ ...off, ...calendar })));
  }

  /** A save replaces the lists, so it must know the hidden teams, too. */
  private async loadTeams() {
    // Both requests run side by side, and if one fails, the whole load fails, so a save can't go
    // on with half of the data.
    const [entries, lists] = await Promise.all([
      firstValueFrom(this.apiTeamsService.getTeams(undefined, 'all')),
      firstValueFrom(this.apiCalendarService.getCalendarNotifications()),
    ]);
    const all = entries.map(({ teamId, sectionId, team }) => ({
      teamId,
      sectionId,
      seasonId: team.season.id,
      name: this.teamService.getTeamGameName(team, true),
    }));
    // `active` is picked from `all`, so a listed team that has no entry there doesn't appear in
    // it.
    return { all, active: all.filter((team) => isListed(lists, team)) };
  }
}
