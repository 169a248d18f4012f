/*
 * Lets the user choose a season, teams and kinds of entries, and derives from them what the
 * calendar shows. The season id sets this going: the constructor's effect takes it from the club's
 * lists, and the panel resource loads that season's teams by section. The ticked teams decide the
 * names and, with the chosen kinds, the sources. Colours load separately once there are teams, and
 * a changed colour is stored after its request succeeds.
 */
import { Component, computed, effect, inject, Injector, linkedSignal, resource, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loaded } from '@core/loaded';
import { optimistic } from '@core/optimistic';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ColourPickerComponent } from '@shared/forms/colour-picker.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { watchNarrow } from '@shared/zaldek-table/watch-narrow';
import type { CalendarDisplayEvent, EntryKind, TeamColorMap } from '../shared/entries';
import { CalendarGridComponent } from '../shared/grid/calendar-grid.component';
import { CalendarToolbarComponent, kindChoices } from '../grid/calendar-toolbar.component';
import { EntrySources, provideEntrySources } from '../shared/grid/entry-sources.service';
import { clubLists } from '../team-picker';
import { tickedTeams } from '../ticked-teams';

/** The width, in pixels, at which the days still have room for their entries beside the panel. */
const leastWithPanel = 1100;

/** The club's games, trainings and birthdays, for the teams that are ticked in the side panel. */
@Component({
  selector: 'app-calendar-admin',
  imports: [
    CalendarGridComponent,
    CalendarToolbarComponent,
    ColourPickerComponent,
    LabelPipe,
    LoadStateComponent,
    MatCheckbox,
    MatIconButton,
    SelectFieldComponent,
    TranslatePipe,
  ],
  providers: [provideEntrySources()],
  templateUrl: './calendar-admin.component.html',
  styleUrl: './calendar-admin.component.scss',
})
export class CalendarAdminComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly entrySources = inject(EntrySources);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  /**
   * Routes whose data sets onlyTeam get no birthdays, neither as a choice nor as entries.
   */
  private readonly kinds: EntryKind[] = inject(ActivatedRoute).snapshot.data['onlyTeam']
    ? ['games', 'trainings']
    : ['games', 'trainings', 'birthdates'];

  protected readonly fixColors = ['#ff0000', '#00ff00', '#0000ff', '#ff00ff', '#00ffff', '#ffff00'];
  protected readonly kindChoices = kindChoices(this.kinds);
  protected readonly filterSelector = {
    season: new FormControl<Id | null>(null),
    type: new FormControl(this.kinds, { nonNullable: true }),
  };
  /**
   * Stays undefined until the effect in the constructor sets the control, and the panel loads
   * nothing before that.
   */
  private readonly season = toSignal(this.filterSelector.season.valueChanges);
  /**
   * valueChanges does not emit the control's first value, so it is given here.
   */
  private readonly chosenKinds = toSignal(this.filterSelector.type.valueChanges, { initialValue: this.kinds });

  private readonly isSqueezed = watchNarrow(leastWithPanel);
  /**
   * Can be opened and closed by hand, but crossing the width limit sets it anew.
   */
  protected readonly isPanelOpen = linkedSignal(() => !this.isSqueezed());
  protected readonly lists = clubLists();
  protected readonly panel = resource({
    params: () => {
      const seasonId = this.season();
      // Once a session has ended, the platform leaves out hidden teams until the user signs in again.
      return seasonId ? { seasonId, token: this.authService.getToken() } : undefined;
    },
    // The token is not passed on: it is among the parameters so that a new one loads the teams
    // again.
    loader: ({ params }) => this.filterTeams(params.seasonId),
  });
  protected readonly sections = computed(() => loaded(this.panel) ?? []);
  private readonly teams = computed(() => this.sections().flatMap(({ teams }) => teams));
  protected readonly ticked = tickedTeams(this.teams);

  protected readonly teamNames = computed(
    () =>
      new Map(
        this.teams().flatMap(({ teamId, name }) => (this.ticked.ids().has(teamId) ? [[teamId, name] as const] : [])),
      ),
  );

  /** The entries do not wait for the colours. */
  private readonly colourList = rxResource({
    // An undefined parameter keeps the resource idle, so no request goes out for an empty list of
    // teams.
    params: () => (this.teams().length ? this.teams().map(({ teamId }) => teamId) : undefined),
    stream: ({ params: teamIds }) => this.apiTeamsService.getTeamColors(teamIds),
  });
  /**
   * Can be written after a save, and starts over from the list when that loads again.
   */
  private readonly storedColours = linkedSignal<TeamColorMap>(() => loaded(this.colourList) ?? {});
  protected readonly colours = optimistic<Partial<TeamColorMap>>(this.storedColours);
  protected readonly colourOf = ({ extendedProps: { teamId } }: CalendarDisplayEvent) =>
    teamId ? this.colours.shown()[teamId]?.color : undefined;

  protected readonly sources = computed(() => {
    // Null tells a panel that is still loading apart from an empty list of sources.
    if (this.panel.isLoading()) return null;
    // Going through the loaded teams leaves out ticked ids that do not belong to them.
    const teamIds = this.teams()
      .map(({ teamId }) => teamId)
      .filter((id) => this.ticked.ids().has(id));
    return this.chosenKinds().map((kind) =>
      kind === 'birthdates' ? this.entrySources.birthdays() : this.entrySources[kind](teamIds),
    );
  });

  constructor() {
    usePage({ title: 'global.title.calendar' });
    // Null, while the lists are not loaded, leaves the panel idle.
    effect(() => this.filterSelector.season.setValue(loaded(this.lists)?.seasonId ?? null));
  }

  protected async changeTeamColor(teamId: Id, color: string): Promise<void> {
    // Makes a copy, since a signal ignores an update that returns the same object. It is generic
    // to fit both the shown and the stored colours.
    const change = <Colours>(colours: Colours) => ({ ...colours, [teamId]: { color } });
    await this.colours.during(change, async () => {
      const request = this.apiTeamsService.setTeamColors(teamId, color);
      // After a failed request the stored colours stay as they were. After a success they change
      // before the callback ends.
      if (await attemptWithDialog(this.injector, request)) this.storedColours.update(change);
    });
  }

  private async filterTeams(seasonId: Id) {
    // Needs loaded lists. The sections are requested at the same time and keep their order, and
    // one failed request fails the whole panel.
    const all = await Promise.all(
      this.lists.value()!.sections.map(async (section) => {
        const entries = await firstValueFrom(this.apiTeamsService.getClubTeams(seasonId, undefined, 'all', section.id));
        const teams = entries.map(({ teamId, team }) => ({
          teamId,
          name: this.teamService.getTeamGameName(team, true),
        }));
        // Each load makes new signals, so all sections are open again after a change of season.
        return { ...section, teams, isOpen: signal(true) };
      }),
    );
    // Sections without a team in this season are left out.
    return all.filter(({ teams }) => teams.length);
  }
}
