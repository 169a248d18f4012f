/*
 * Keeps the state behind the team list and carries out what is done to its rows. Seasons and
 * sections load first, the chosen season and section are derived from them, and these two are the
 * parameters with which the blocks are read. The list, a reordering and the warning before a
 * deletion all get their rows from the same private read, so the filter by rights and the grouping
 * hold for each of them. Changes go out through the API services, and only a reordering alters the
 * shown table before it is saved.
 */
import { computed, inject, Injectable, Injector, linkedSignal, signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import type { Params } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonOf, seasonsResource } from '@communications/seasons-resource';
import { followingResource } from '@core/requests/following-resource';
import type { Id, TeamTableEntry } from '@core/records';
import { worksOnTeam } from '@core/rights';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { PageVisits } from '@core/services/page-visits.service';
import { TeamService } from '@core/services/team.service';
import { boundText } from '@features/calendar/shared/table-bound';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { beforeSave } from '@core/requests/before-save';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { keyForCount } from '@shared/text/plural-form';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { contentOf } from '../../basics/team-edit-image.component';
import { teamTab } from '../team-tab';
import { bySection, teamRow } from './team-rows';
import type { SectionRows, TeamListRow } from './team-rows';

/**
 * Stands for the choice of no particular section. It is sent as the section when teams are read,
 * but left out of choice, so an address names real sections only.
 */
export const allSections: Id = '-1';

/** One block of the list. Its table and its order view show the same rows. */
export interface TeamListSection extends Omit<SectionRows, 'rows'> {
  ordering: WritableSignal<boolean>;
  teamsTableData: ClientDataSource<TeamListRow>;
}

/** Holds the teams of the chosen season and section, and the actions on them. The list provides it to its cells. */
@Injectable()
export class TeamDesk {
  private readonly apiAttendanceService = inject(ApiAttendanceService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly pageVisits = inject(PageVisits);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);

  readonly isAdministrator = this.authService.isClubAdministrator();

  /** What the address asks for, or what was on screen when a step back leads here. */
  private readonly opening: Params = {
    ...this.pageVisits.filtersOf('teams'),
    ...inject(ActivatedRoute).snapshot.queryParams,
  };

  readonly seasons = seasonsResource();
  /**
   * May be missing or name a season that is not in the list. season hands it to seasonOf together
   * with the loaded seasons, and the rest of the desk uses that result.
   */
  readonly wantedSeason = signal<Id | undefined>(this.opening['seasonId']);
  readonly season = computed(() =>
    this.seasons.hasValue() ? seasonOf(this.seasons.value(), this.wantedSeason()) : undefined,
  );

  readonly sections = rxResource({ stream: () => this.apiSectionsService.getAllSections() });
  /**
   * Undefined until the sections have loaded, which also holds back the blocks. An id that matches
   * no section falls back to allSections, because find then gives undefined. Afterwards the
   * toolbar sets this signal directly.
   */
  readonly sectionId = linkedSignal(() => {
    if (!this.sections.hasValue()) return undefined;
    const sections = this.sections.value();
    // With a single section there is no choice, and the teams without one would never be seen.
    const wanted = sections.length > 1 && sections.find(({ id }) => id === this.opening['sectionId']);
    return wanted ? wanted.id : allSections;
  });
  /** The season and section on screen, as the address of another page carries them. */
  readonly choice = computed((): Record<string, Id> => {
    const [seasonId, sectionId] = [this.season()?.id, this.sectionId()];
    // Spreading undefined, '' or false adds nothing, so only known ids get in: season '7' with all
    // sections gives { seasonId: '7' }.
    return { ...(seasonId && { seasonId }), ...(sectionId && sectionId !== allSections && { sectionId }) };
  });

  readonly blocks = followingResource(['team', 'section'], {
    // Undefined params hold the request back until both ids are known. As sectionId waits for the
    // sections, read can then take them from the loaded list.
    params: () => {
      const [seasonId, sectionId] = [this.season()?.id, this.sectionId()];
      return seasonId && sectionId ? { seasonId, sectionId } : undefined;
    },
    stream: ({ params: { seasonId, sectionId } }) =>
      this.read(seasonId, sectionId).pipe(map((sections) => this.blocksOf(sections))),
  });

  /**
   * False while nothing has loaded or the request has failed, so the list is called empty only
   * after an answer. It is true without any blocks too, since every holds for an empty array.
   */
  readonly isEmpty = computed(
    () => this.blocks.hasValue() && this.blocks.value().every(({ teamsTableData }) => !teamsTableData.data.length),
  );

  private readonly saveOrder = orderSaver(() => this.blocks);

  /** Keeps the season and section for a step back to this page. */
  remember(): void {
    this.pageVisits.keepFilters('teams', this.choice());
  }

  openTab(row: TeamListRow, page?: string): void {
    this.appService.broadcast('addNewTab', teamTab(row.team, row.name, page));
  }

  async setVisibility(row: TeamListRow, visibility: boolean): Promise<void> {
    const isDone = await attempt(this.injector, this.saveVisibility([row], visibility));
    if (isDone) showSuccess(this.injector, 'module.club_settings.general_save_success');
  }

  runOnSelected({ rows, key, leftOut }: SelectionAction<TeamListRow>): Promise<boolean> {
    // The key decides the question, the message and the value sent: 'show' gives true, any other
    // key gives false.
    const visibility = key === 'show';
    const question = { type: visibility ? 'show-teams' : 'hide-teams', count: rows.length } as const;
    return runConfirmed(this.injector, question, () => this.saveVisibility(rows, visibility), {
      done: { rows: 'teams', action: visibility ? 'show' : 'hide' },
      leftOut,
    });
  }

  async reorder(block: TeamListSection, order: Reordering<TeamListRow>): Promise<void> {
    // Shows the new order at once, without waiting for the request.
    block.teamsTableData.load(order.rows);
    // Season and section are taken now, because the order may be sent later, when another choice
    // is on screen. If the block is gone by then, this yields no rows.
    const read = this.read(order.row.seasonId, this.sectionId()!).pipe(
      map((sections) => sections.find(({ id }) => id === block.id)?.rows ?? []),
    );
    const send = (rows: TeamListRow[]) =>
      this.apiTeamsService.orderTeams(this.clubId, { teams: rows.map(({ id }) => id) });
    // Somebody else may have moved other teams.
    await this.saveOrder(() => sendMove(order, read, send));
  }

  /**
   * The order of the steps matters: the question with its warning, then the request, then the
   * broadcast that the record is gone. A refusal or a failed request returns before the broadcast,
   * so nobody is told of a deletion that did not take place.
   */
  async remove(row: TeamListRow): Promise<void> {
    const validationValue = this.translate.instant('global.save_word.delete-team');
    const questionOf = (warning: { text: string }) =>
      ({ type: 'delete-team', name: row.name, warning: warning.text, validationValue }) as const;
    if (!(await confirmUntilKnown(this.injector, () => this.lossesWith(row), questionOf))) return;
    const removal = this.apiTeamsService.deleteTeam(row.id);
    if (!(await attempt(this.injector, removal, 'module.club_settings.general_save_error'))) return;
    this.appService.broadcast('recordDeleted', { type: 'team', id: row.id });
    showSuccess(this.injector, 'module.club_settings.ganeral_save_success');
  }

  async uploadImage(row: TeamListRow): Promise<void> {
    // In HTTP, 415 means Unsupported Media Type, so a rejected image format gets a message of its
    // own.
    await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg'],
      title: 'module.shared.files_import.select_image_message',
      send: ({ base64 }, progress) =>
        this.apiTeamsService.editTeamImage(this.clubId, contentOf(base64), row.id, progress),
      errorKeys: { 415: 'module.teams.image_not_supported' },
    });
  }

  /** Names what goes with a team, as far as it can be read: without it, the team may still be deleted. */
  private async lossesWith(row: TeamListRow): Promise<{ text: string }> {
    // Rows are read only after a season is known, so one is set whenever a row can be removed.
    const { start, end } = this.season()!;
    const [from, to] = [start, end].map((instant) => boundText(this.dateService.getLocalDate(instant)));
    // Both requests run side by side, and each has its own catch, so a failure of one neither
    // rejects the pair nor loses the other's answer.
    const [sections, trainings] = await Promise.all([
      firstValueFrom(this.read(row.seasonId, allSections)).catch(() => []),
      firstValueFrom(this.apiAttendanceService.getTableAttendance(from, to, row.id)).catch(() => null),
    ]);
    // Searched in all sections, as the team may have been moved since the list was read. If the
    // read failed or the team is not in it, the counts of the shown row are used.
    const { numPlayers, numCoaches } = sections.flatMap(({ rows }) => rows).find(({ id }) => id === row.id) ?? row;
    const people = numPlayers + numCoaches;
    // Counts events with attendance, except those whose training is marked inactive. An event
    // without a training, or without the active field, counts too, since undefined is not false.
    const sheets = (trainings?.events ?? []).filter(
      ({ hasAttendance, training }) => hasAttendance && training?.active !== false,
    ).length;
    const sheetsKey = keyForCount(this.translate, 'module.calendar.attendance_goes', sheets);
    // A count of 0 stays a 0 here and is filtered out below. With 12 players, 2 coaches and no
    // attendance, the text is the one sentence about 14 people; with nothing to lose it is empty.
    const texts = [
      people && this.translate.instant('global.state.users_affected', { count: people }),
      sheets && this.translate.instant(sheetsKey, { count: sheets }),
    ];
    return { text: texts.filter(Boolean).join(' ') };
  }

  /** The platform takes the season with each change, and somebody may have moved a team to another one meanwhile. */
  private async saveVisibility(rows: readonly TeamListRow[], visibility: boolean): Promise<void> {
    const teams = await beforeSave(this.apiTeamsService.getTeamsByIds(rows.map(({ id }) => id)));
    // Prefers the season just read from the server, and falls back to the row's own if the team is
    // not in the answer.
    const seasonOfRow = ({ id, seasonId }: TeamListRow) => teams.find((team) => team.id === id)?.seasonId ?? seasonId;
    // Sends one request per distinct season, one after the other: rows in the seasons '7', '7' and
    // '8' give two requests, the first with two ids and the second with one. A rejected request
    // ends the loop.
    for (const seasonId of new Set(rows.map(seasonOfRow))) {
      const ids = rows.filter((row) => seasonOfRow(row) === seasonId).map(({ id }) => id);
      const body = { teamClub: { visibility }, team: { seasonId } };
      await firstValueFrom(this.apiTeamsService.editTeam(this.clubId, body, ids));
    }
  }

  private read(seasonId: Id, sectionId: Id): Observable<SectionRows[]> {
    // Each row is given the season that was asked for, so a later action can rely on row.seasonId
    // even when another season has been chosen. A team without a game name gets an empty one.
    const rowOf = (entry: TeamTableEntry) =>
      teamRow(entry, this.teamService.getTeamGameName(entry.team, true) ?? '', seasonId);
    const nameOfRest = this.translate.instant('module.teams.without_section');
    // An order that still waits is sent even if the page has been left.
    const sections = this.sections.value() ?? [];
    // Entries that worksOnTeam turns down are dropped before the grouping, so they appear in no
    // block and in no count.
    return this.apiTeamsService.getTeamsTable(seasonId, 'all', sectionId).pipe(
      map((entries) => entries.filter(({ teamId }) => worksOnTeam(this.authService, teamId)).map(rowOf)),
      map((rows) => bySection(rows, sections, nameOfRest)),
    );
  }

  private blocksOf(sections: SectionRows[]): TeamListSection[] {
    // With nothing on screen yet, each block starts with a new data source and with its order view
    // closed.
    const shown = this.blocks.hasValue() ? this.blocks.value() : [];
    return sections.map(({ rows, ...section }) => {
      // A table that is only loaded again keeps its selection and the row that is open.
      const former = shown.find(({ id }) => id === section.id);
      // Must stay a load into the existing source: the same object is returned below, and a new
      // one would lose the state tied to it.
      former?.teamsTableData.load(rows);
      return {
        ...section,
        ordering: former?.ordering ?? signal(false),
        teamsTableData: former?.teamsTableData ?? new ClientDataSource(rows),
      };
    });
  }
}
