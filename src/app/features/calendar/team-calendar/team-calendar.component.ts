/*
 * Shows the calendar of the team in the current slot, or a line of text when that team has none.
 * Once a team id is known in the browser, `opening` asks whether there is a calendar, may offer to
 * create one, and ends in the team's colour record or in null. Null counts as a loaded value, so
 * the template can tell "no calendar" from "still loading". The kinds chosen in the toolbar pass
 * through a signal into `sources`, from which the grid takes its entries.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, Injector, PLATFORM_ID, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { sendNow } from '@communications/rest';
import type { Id } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { CalendarDisplayEvent } from '../shared/entries';
import { CalendarGridComponent } from '../shared/grid/calendar-grid.component';
import { CalendarToolbarComponent, kindChoices } from '../grid/calendar-toolbar.component';
import { EntrySources, provideEntrySources } from '../shared/grid/entry-sources.service';
import { openCreateCalendar } from '../open-dialogs';

/** One team's games, trainings and birthdays. */
@Component({
  selector: 'app-team-calendar',
  imports: [CalendarGridComponent, CalendarToolbarComponent, LoadStateComponent, SelectFieldComponent, TranslatePipe],
  template: `
    @if (!admin) {
      <h2>{{ 'global.calendar.team_calendar' | translate }}</h2>
    }
    @if (!opening.hasValue()) {
      <app-load-state [of]="opening" />
    } @else if (opening.value()) {
      <app-calendar-toolbar [canCreate]="canEdit()" [teamId]="teamId()">
        <app-select-field label="global.common.types" multiple [control]="type" [options]="kindChoices" />
      </app-calendar-toolbar>
      <app-calendar-grid [sources]="sources()" [colourOf]="colourOf" />
    } @else {
      <p>{{ 'global.calendar.has_no_calendar' | translate }}</p>
    }
  `,
  providers: [provideEntrySources()],
})
export default class TeamCalendarComponent {
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly entrySources = inject(EntrySources);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly slot = injectSlot();

  protected readonly admin = !!inject(ActivatedRoute).snapshot.data['admin'];
  /**
   * Undefined while the slot has no team data; `opening` then stays idle and `sources` empty.
   */
  protected readonly teamId = computed(() => this.teamService.getData(this.slot())?.id);
  protected readonly canEdit = computed(() => this.apiCalendar.canEdit());
  private readonly kinds = this.entrySources.kindsOfTeams();
  protected readonly kindChoices = kindChoices(this.kinds);
  protected readonly type = new FormControl(this.kinds, { nonNullable: true });
  /**
   * `valueChanges` emits nothing on subscribing, so the initial value makes all kinds count as
   * chosen from the start.
   */
  private readonly chosenKinds = toSignal(this.type.valueChanges, { initialValue: this.kinds });

  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  /**
   * Undefined params keep the loader from running. Another team id aborts the load under way and
   * starts a new one.
   */
  protected readonly opening = resource({
    // What it shows depends on who asks, so the server draws only the heading.
    params: () => (this.isBrowser ? this.teamId() : undefined),
    loader: ({ params, abortSignal }) => this.open(params, abortSignal),
  });
  /**
   * Builds one source for each chosen kind, so no chosen kind gives an empty list. Each kind is
   * also the name of the method that serves it, apart from `birthdates`, which `birthdays` serves.
   */
  protected readonly sources = computed(() => {
    const teamId = this.teamId();
    if (!teamId) return [];
    return this.chosenKinds().map((kind) =>
      kind === 'birthdates' ? this.entrySources.birthdays([teamId]) : this.entrySources[kind]([teamId]),
    );
  });
  /** Entries without a colour take the club's. */
  protected readonly colourOf = ({ extendedProps }: CalendarDisplayEvent) =>
    extendedProps.eventType === 'game' ? this.opening.value()?.color : undefined;

  constructor() {
    if (!this.admin) this.teamService.setMeta(inject(Router).url, 'calendar');
  }

  /** Returns null if the team has no calendar and gets none. */
  private async open(teamId: Id, left: AbortSignal): Promise<{ color?: string } | null> {
    // Nearly every team has a calendar, so its colour is asked for beside.
    const colours = sendNow(this.apiTeamsService.getTeamColors([teamId]));
    const { hasCalendar } = await firstValueFrom(this.apiCalendar.hasTeamCalendar(teamId));
    // The user may have gone to another team during the request; stopping here keeps the dialog
    // from opening for a team that is no longer shown.
    if (left.aborted) return null;
    const team = this.teamService.getData(this.slot())!;
    // The dialog opens only if there is no calendar and the user may edit. If it is closed without
    // creating one, the result is null, as it is for a user without that right.
    if (hasCalendar || (this.canEdit() && (await openCreateCalendar(this.injector, { team })))) {
      // A team without a colour record gives an empty object rather than null, because null would
      // make the template say that there is no calendar.
      return (await colours)[teamId] ?? {};
    }
    return null;
  }
}
