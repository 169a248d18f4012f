/*
 * Shows a team's attendance for one month, with a column for each training. The team comes from
 * the surrounding team record or from a picker, and together with the month it forms the
 * parameters of the table resource; changing either one loads another table. The columns are
 * derived from the loaded events, and once the table is rendered an effect scrolls it to the
 * current trainings. Apart from that, a link in the query can open one training directly for
 * editing, whatever the table shows.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { throwIfEmpty } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { trainingEntry } from '@communications/api-calendar.service';
import { loaded } from '@core/loaded';
import { fullNameOf } from '@core/people';
import { followingResource } from '@core/requests/following-resource';
import type { CalendarEventRecord, Id, TeamMemberRecord } from '@core/records';
import { dateAndTime, DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { noPlayersNotice, noTeamsNotice } from '@features/teams/shared/no-teams';
import { openPlayerInfoDialog } from '@features/users/shared/open-dialogs';
import { openUser } from '@features/users/shared/open-user';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showFailure } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { CameBackDirective } from '@shared/forms/read-again';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { FaultIconComponent } from '../shared/attendance/fault-icon.component';
import { faults } from '../shared/attendance/faults';
import { timeOf } from '../shared/entries';
import type { Training } from '../shared/entries';
import { CalendarToolbarComponent } from '../grid/calendar-toolbar.component';
import { openCalendarModal } from '../open-dialogs';
import { teamPicker } from '../team-picker';
import { boundText } from '../shared/table-bound';
import { playerPictures } from './sheet-rows';

/**
 * Never throws: a missing parameter becomes an empty string, which JSON.parse rejects, and the
 * text "null" falls back through the ?? operator. Both give an empty object. The types of the
 * fields are not checked, so the caller has to test that they are present.
 */
function readLink(text: string | null): { eventId?: string; teamId?: Id | number } {
  try {
    return JSON.parse(text ?? '') ?? {};
  } catch {
    return {};
  }
}

/** A team's players against its trainings of one month. */
@Component({
  selector: 'app-attendance-list-view',
  imports: [
    AlertsComponent,
    CalendarToolbarComponent,
    CameBackDirective,
    FaultIconComponent,
    IconButtonComponent,
    LabelPipe,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatIconButton,
    MatTooltip,
    RowMenuComponent,
    SelectFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './attendance-list-view.component.html',
  styleUrl: './attendance-list-view.component.scss',
})
export default class AttendanceListViewComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly slot = injectSlot();
  protected readonly noTeams = noTeamsNotice('module.calendar.attendance.no-teams-found');

  protected readonly pictureOf = playerPictures();
  protected readonly dateAndTime = dateAndTime;
  protected readonly faults = faults;
  /**
   * Set by the route's data when the view is part of a team's record. It decides where the team
   * comes from and whether the view sets a page title.
   */
  protected readonly isTeam = !!this.route.data['isTeam'];
  protected readonly picker = teamPicker(() => !this.isTeam, { picksFirst: true });
  /**
   * The picker's null becomes undefined, so both sources express a missing team in the same way.
   */
  protected readonly teamId = computed(() =>
    this.isTeam ? this.teamService.getData(this.slot())?.id : (this.picker.teamId() ?? undefined),
  );
  protected readonly noPlayers = noPlayersNotice(this.teamId);
  /**
   * Holds the first day of the month, which is also the lower bound of the request.
   */
  protected readonly month = signal(this.dateService.getLocalDate(new Date()).startOf('month'));

  protected readonly table = followingResource(['person', 'team', 'training'], {
    // Returning undefined while no team is known keeps the resource idle, so no request goes out
    // without a team.
    params: () => {
      const teamId = this.teamId();
      return teamId ? { teamId, month: this.month() } : undefined;
    },
    // Asks for the month from its first to its last day. A response that completes without a value
    // becomes an error through throwIfEmpty, where it would otherwise leave the resource without a
    // result.
    stream: ({ params: { teamId, month } }) =>
      this.apiAttendance
        .getTableAttendance(boundText(month), boundText(month.endOf('month')), teamId)
        .pipe(throwIfEmpty()),
  });
  /** Each head takes its day from its own training, so it cannot stand over the wrong column. */
  protected readonly columns = computed(() => {
    // Empty until the table has loaded. The sort works on the array made by map, so the loaded
    // events keep their own order.
    const columns = (loaded(this.table)?.events ?? [])
      .map((event) => ({ ...event, day: this.dateService.getLocalDate(timeOf(event.googleEvent.start)) }))
      .sort((a, b) => a.day.diff(b.day));
    const today = this.dateService.getLocalDate(new Date());
    return columns.map((column) => {
      // The count includes the column itself, so more than 1 means another training on that day.
      // With trainings on the 3rd at 10:00 and 18:00 and on the 5th at 18:00, the first two show
      // their times and the third shows none.
      const isOneOfSeveral = columns.filter(({ day }) => day.isSame(column.day, 'day')).length > 1;
      // An all-day event has a date in place of a dateTime and thus no time to show.
      const isTimed = 'dateTime' in column.googleEvent.start;
      return {
        ...column,
        isToday: column.day.isSame(today, 'day'),
        isPast: column.day.isBefore(today, 'day'),
        time: isOneOfSeveral && isTimed ? column.day.format('LT') : '',
      };
    });
  });
  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  private readonly heads = viewChildren<ElementRef<HTMLElement>>('head');

  constructor() {
    usePage(() => (this.isTeam ? null : { title: 'global.title.attendance' }));
    // Not awaited, so the linked training and the table load independently. openLinkedEvent deals
    // with a failed read itself.
    void this.openLinkedEvent();
    // Another month is a new table. One that is only read again keeps its place.
    afterRenderEffect(() => {
      // The effect depends on the scroller alone. Without untracked, the columns and heads read in
      // showToday would become dependencies too, and each new reading would scroll the table.
      const scroller = this.scroller();
      if (scroller) untracked(() => this.showToday(scroller.nativeElement));
    });
  }

  /** Scrolls to today's trainings, or else to the next one, with the latest ones beside it. */
  private showToday(scroller: HTMLElement): void {
    const columns = this.columns();
    const lastToday = columns.findLastIndex(({ isToday }) => isToday);
    // With today's trainings at positions 2 and 3, the last of them, 3, is taken. Without any, it
    // is the first column that is not past. If all are past, findIndex gives -1, and at(-1) then
    // picks the last head. The method needs at least one head, which the assertion below takes for
    // granted.
    const index = lastToday < 0 ? columns.findIndex(({ isPast }) => !isPast) : lastToday;
    const { offsetLeft, offsetWidth } = this.heads().at(index)!.nativeElement;
    // Aligns the column's right edge with that of the visible area, which leaves room for earlier
    // columns on its left. An offset of 600, a width of 80 and a visible width of 400 give 280.
    // The browser treats a negative result as 0.
    scroller.scrollLeft = offsetLeft + offsetWidth - scroller.clientWidth;
  }

  /**
   * A negative step goes back. The new month changes the resource's parameters, which loads its
   * table.
   */
  protected changeDate(step: number): void {
    this.month.update((month) => month.add(step, 'month'));
  }

  /**
   * The default team is the one on screen, so a call without teamId needs a loaded team.
   * openLinkedEvent passes the link's own team, which may be a different one.
   */
  protected async editEvent(event: CalendarEventRecord, teamId = this.teamId()!, autoOpenEdit = false): Promise<void> {
    const eventData: Training = trainingEntry(event, teamId);
    eventData.extendedProps.autoOpenEdit = autoOpenEdit;
    await openCalendarModal(this.injector, { type: 'view', eventData });
  }

  protected getPlayerName(player: TeamMemberRecord): string {
    // Uses || so that an empty sports name also falls back to the full name.
    return player.playerOne?.sportsName || fullNameOf(player);
  }

  protected actionsOf(player: TeamMemberRecord) {
    return [
      { text: 'module.user.show_profile', icon: 'fas fa-user', run: () => this.viewPlayer(player) },
      { text: 'module.user.edit_profile', icon: 'fas fa-pen', run: () => this.editPlayer(player) },
    ];
  }

  protected viewPlayer({ id }: TeamMemberRecord): Promise<void> {
    return openUser(this.injector, id);
  }

  private async editPlayer(info: TeamMemberRecord): Promise<void> {
    await openPlayerInfoDialog(this.injector, { info });
  }

  private async openLinkedEvent(): Promise<void> {
    const { eventId, teamId } = readLink(this.route.queryParamMap.get('event'));
    // A visit without a complete link ends here silently; only a link whose training cannot be
    // read shows a message.
    if (!eventId || !teamId) return;
    // The team id is turned into text because the link's JSON may hold it as a number. A failed
    // request becomes undefined and leads to the message below.
    const event = await this.apiAttendance.getActualEvent(eventId, String(teamId)).catch(() => undefined);
    if (event) await this.editEvent(event, String(teamId), true);
    else showFailure(this.injector, 'global.state.load_failed');
  }
}
