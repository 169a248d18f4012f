/*
 * Runs the dialog that adds a game or edits a stored one. If the opener passes a game, its record
 * is loaded by id and fills the form; otherwise a cascade of lists leads to the group that the new
 * game goes into. Saving sends an edit directly, while a new game first needs a place and has to
 * pass the checks for outdated choices and repeats. The fields are built from one another, so the
 * order in which they are declared matters.
 */
import { Component, computed, inject, Injector, resource } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiGameService } from '@communications/api-game.service';
import { playedOn } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { outcomeAt, Refused, StillEditing } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import type { GameRecord, Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { TeamBoxInfoComponent } from '@features/teams/shared/team-box-info.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { chosenGone } from '@shared/forms/check-chosen';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { instantsOf, windowAround } from '../shared/game-window';
import { gameStatuses, gameStatusKey, resultInWords } from '../shared/game-status';
import type { MatchEditorData } from '../shared/open-dialogs';
import { gameBody } from './game-body';
import type { GameResult } from './game-body';
import { createGameForm, fillGameForm, storedEntry, typedEntry } from './game-form';
import { groupCascade, groupPathOf } from './group-cascade';
import { StadiumSearchComponent } from './stadium-search.component';

/**
 * The ids are compared with the notShowed value of a result, and the names are translation keys.
 * The constant assertion keeps the ids as literal types.
 */
const absentSides = [
  { id: 'local', name: 'module.competition.local' },
  { id: 'visitor', name: 'module.competition.visitor' },
  { id: 'both', name: 'module.games.both_absent' },
] as const;

/** Creates a game or changes one, and closes with the saved record. */
@Component({
  selector: 'app-add-competition-game-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MatSelectTrigger,
    SelectFieldComponent,
    SpinnerComponent,
    StadiumSearchComponent,
    TeamBoxInfoComponent,
    TypedTimeDirective,
  ],
  templateUrl: './add-competition-game-dialog.component.html',
  styleUrl: './add-competition-game-dialog.component.scss',
})
export class AddCompetitionGameDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly dialogRef = inject<MatDialogRef<unknown, GameRecord>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly data = inject<MatchEditorData | null>(MAT_DIALOG_DATA);

  /**
   * Undefined for a new game. This id decides whether a record is loaded and which messages a
   * failed save can give.
   */
  protected readonly gameId = this.data?.game?.id;
  private readonly authService = inject(AuthService);
  protected readonly isSuperAdmin = this.authService.isSuperAdmin();
  protected readonly form = createGameForm();

  /**
   * The helper reads the form through typedEntry and writes it through fillGameForm, so a change
   * to the controls has to be followed in both. Without an id the load returns null and no game is
   * requested.
   */
  protected readonly edited = recordForm('game', {
    load: () => (this.gameId ? this.apiGameService.getGameObservable(this.gameId) : null),
    form: {
      getRawValue: () => typedEntry(this.form),
      patchValue: (entry) => fillGameForm(this.form, entry),
      control: () => this.form,
    },
    values: storedEntry,
    labels: { result: 'global.table.headers.result' },
    texts: { result: (result) => this.textOf(result as GameResult) },
  });
  /**
   * Undefined params keep a resource idle, so no path is looked up while there is no stored game.
   * A newly stored record starts the lookup again.
   */
  private readonly path = resource({
    params: () => this.edited.stored() ?? undefined,
    loader: ({ params }) => groupPathOf(params, this.apiCompetitionsService),
  });
  /**
   * The path is handed over as a signal because it arrives only after the cascade has been built.
   */
  protected readonly cascade = groupCascade(
    this.form,
    this.data,
    computed(() => loaded(this.path)),
  );

  /**
   * Worked out once from the form, the cascade and the opener's data, so it has to stay below all
   * three.
   */
  protected readonly levels = this.openLevels();
  /** The form waits for the game or for its first list, so that it opens on its first field. */
  protected readonly opening = this.gameId ? this.edited : (this.levels.at(0)?.list ?? this.cascade.teams);
  /**
   * A failure also counts as opening: the end of loading alone does not turn this false if the
   * game or the first list could not be fetched.
   */
  protected readonly isOpening = computed(
    () => !this.edited.isReady() || this.opening.isLoading() || !!this.opening.error(),
  );
  /** A coach's own teams come first. */
  protected readonly teams = computed(() => {
    // Two passes over the same list keep the order within each part. If only B of the teams A, B,
    // C is the coach's own, the result is B, A, C. While the teams are loading, both parts are
    // empty.
    const [own, others] = [true, false].map((isOwn) =>
      (loaded(this.cascade.teams) ?? []).filter(({ id }) => this.authService.isCoachOf(id) === isOwn),
    );
    return [...own, ...others];
  });
  /**
   * If the opener passed a game, there are no open levels, so only the path and the teams can be
   * listed here.
   */
  protected readonly failedLists = computed(() =>
    [...this.levels.map(({ list }) => list), this.path, this.cascade.teams].filter((list) => list.error()),
  );

  /** A new game belongs to one of the club's own organizers. */
  protected readonly lacksOrganizer = computed(() => loaded(this.cascade.organizers)?.length === 0);

  protected readonly statuses = gameStatuses.map((id) => ({ id, name: gameStatusKey(id) }));
  protected readonly absentSides = absentSides;
  /**
   * Each entry holds the controls themselves, not their values, so the list never needs
   * rebuilding. The same two team controls appear in both entries with their roles swapped.
   */
  protected readonly sides = [
    {
      team: this.form.controls.localTeamId,
      rival: this.form.controls.visitorTeamId,
      teamLabel: 'module.competition.local_team',
      score: this.form.controls.localScore,
      scoreLabel: 'module.competition.local_result',
      scorePlaceholder: 'module.competition.local',
    },
    {
      team: this.form.controls.visitorTeamId,
      rival: this.form.controls.localTeamId,
      teamLabel: 'module.competition.visitor_team',
      score: this.form.controls.visitorScore,
      scoreLabel: 'module.competition.visitor_result',
      scorePlaceholder: 'module.competition.visitor',
    },
  ];

  constructor() {
    redrawWith(() => this.form);
  }

  /**
   * Gives undefined for an empty choice, and also for a team that is not among the loaded ones.
   */
  protected teamName(id: Id | null): string | undefined {
    const team = this.teams().find((entry) => entry.id === id);
    return team && this.teamService.getTeamGameName(team, true);
  }

  protected save(): Promise<void> {
    const api = this.apiGameService;
    const group = this.translate.instant('global.common.group');
    return this.edited.submit(
      async (entry, present) => {
        // A stored record needs neither a place nor the checks for a new game, so its edit returns
        // before them.
        if (present) return firstValueFrom(api.editGame(present.id, gameBody(entry, null, present)));
        const place = this.cascade.place();
        // Without a place there is no group to add the game to. The cascade's own reason is
        // preferred, and the message about two teams is the fallback.
        if (!place) throw new Refused(this.cascade.lack() ?? 'module.games.needs_two_teams');
        // This must be awaited before the game is added, because it stops the save by throwing.
        // Otherwise the game would be sent while the user is still being asked about a repeat.
        await this.checkNew(place.groupId);
        return firstValueFrom(api.addGame(gameBody(entry, place)));
      },
      (game) => this.dialogRef.close(game),
      this.gameId ? undefined : { unanswered: this.listOfWeek(), 404: chosenGone(group) },
    );
  }

  /**
   * If no side was absent, the search finds nothing and undefined is passed on in place of a name.
   */
  private textOf(result: GameResult): string {
    const side = absentSides.find(({ id }) => id === result.notShowed);
    return resultInWords(result, this.translate, side && this.translate.instant(side.name));
  }

  /** Colleagues who plan the same week may have changed the group's teams or added the same game meanwhile. */
  private async checkNew(groupId: Id): Promise<void> {
    // The choices are checked before the group's games are requested, so a failed check ends the
    // save without that request.
    await this.cascade.checkChoices();
    const { date, localTeamId, visitorTeamId } = this.form.getRawValue();
    const { games } = await beforeSave(this.apiGameService.getGroupGames(groupId));
    // Only the day is compared, not the hour: a second A - B on the same Saturday counts as a
    // repeat, while B - A or a game on Sunday does not. An answer without games counts as no
    // repeat.
    const isRepeated = games?.some(
      (game) =>
        playedOn(game.date).day === date && game.localTeamId === localTeamId && game.visitorTeamId === visitorTeamId,
    );
    const subject = [localTeamId, visitorTeamId].map((id) => this.teamName(id)).join(' - ');
    // Declining the question throws, which keeps the save from reaching the request that adds the
    // game.
    if (isRepeated && !(await openConfirmDialog(this.injector, { type: 'repeat-game', subject })))
      throw new StillEditing();
  }

  /** A game whose response was lost must not be added twice, so the message leads to the games of its week. */
  private listOfWeek(): Message {
    // Read when the save starts, so the link follows the date typed at that moment. Without a date
    // it leads to the plain list of games.
    const { date } = this.form.value;
    return outcomeAt(date ? `/games?${new URLSearchParams(instantsOf(windowAround(date, 'week')))}` : '/games');
  }

  /** Returns the selects that the opener has not preset. On screen an organizer is called a competition. */
  private openLevels() {
    const { organizers, competitions, phases, groups } = this.cascade;
    const { organizationId, competitionId, phaseId, groupId } = this.form.controls;
    const levels = [
      {
        list: organizers,
        control: organizationId,
        label: 'global.common.competition',
        placeholder: 'module.competition.select_competition',
      },
      {
        list: competitions,
        control: competitionId,
        label: 'global.common.category',
        placeholder: 'module.competition.select_category',
      },
      {
        list: phases,
        control: phaseId,
        label: 'global.common.phase',
        placeholder: 'module.competition.select_the_phase',
      },
      { list: groups, control: groupId, label: 'global.common.group', placeholder: 'module.competition.select_group' },
    ];
    if (!this.data) return levels;
    // A game or a preset group settles the whole path, so no select is left. With other data the
    // first two of the four levels are cut, leaving phase and group, so the opener has to supply
    // the organizer and the competition.
    return this.data.game || this.data.group ? [] : levels.slice(2);
  }
}
