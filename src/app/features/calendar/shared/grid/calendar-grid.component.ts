import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  resource,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { followRecords } from '@core/requests/record-changes';
import { AuthService } from '@core/services/auth.service';
import { InitializeMomentService } from '@core/services/initialize-moment.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { withColon } from '@shared/text/label.pipe';
import { watchNarrow } from '@shared/zaldek-table/watch-narrow';
import type { CalendarDisplayEvent, CalendarWindow } from '../entries';
import { openCalendarModal } from '../../open-dialogs';
import type { Calendar, CalendarOptions, ViewApi } from '../../grid/calendar-kit';
import { CalendarPaper } from './calendar-paper';
import { CalendarStart } from './calendar-start';
import { EntrySources } from './entry-sources.service';
import type { EntrySource } from './entry-sources.service';

/** Seven columns leave no room for a title on a phone, so the days are listed there. */
const views = {
  month: { wide: 'dayGridMonth', narrow: 'listMonth' },
  week: { wide: 'timeGridWeek', narrow: 'listWeek' },
  day: { wide: 'timeGridDay', narrow: 'listDay' },
};

function thisMonth(): CalendarWindow {
  const today = new Date();
  const [start, end] = [0, 1].map((later) => new Date(today.getFullYear(), today.getMonth() + later).toISOString());
  return { start, end };
}

type Answers = PromiseSettledResult<CalendarDisplayEvent[]>[];

/** Resolves once the browser has shown the last changes or, since a page in the background shows none, after half a second. */
const afterPaint = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    setTimeout(resolve, 500);
  });

/** Loads the entries of the visible range from its sources, draws them, and opens the one that is clicked. */
@Component({
  selector: 'app-calendar-grid',
  imports: [
    CapitalPipe,
    IconButtonComponent,
    LoadFailedComponent,
    LoadingBarComponent,
    LoadStateComponent,
    MatButton,
    MatButtonToggle,
    MatButtonToggleGroup,
    TranslatePipe,
  ],
  templateUrl: './calendar-grid.component.html',
  styleUrls: ['../../grid/kit-layout.css', '../../grid/kit-theme.css', './calendar-grid.component.scss'],
  encapsulation: ViewEncapsulation.None,
  host: {
    '[class.as-list]': 'isList()',
    '[class.on-paper]': 'paper.isInUse()',
    '[class.is-waiting]': '!answers.hasValue()',
    '[style.--title]': '`"${title()}"`',
    '(window:beforeprint)': 'paper.print(true)',
    '(window:afterprint)': 'paper.print(false)',
  },
})
export class CalendarGridComponent {
  private readonly authService = inject(AuthService);
  private readonly dates = inject(InitializeMomentService);
  private readonly entrySources = inject(EntrySources);
  private readonly injector = inject(Injector);
  private readonly sessionExpiry = inject(SessionExpiry);
  private readonly translate = inject(TranslateService);

  /** A new list starts a new load. It is null while the screen does not know it yet. */
  readonly sources = input.required<readonly EntrySource[] | null>();
  /** May read signals: the entries are then recoloured without a load. */
  readonly colourOf = input<(entry: CalendarDisplayEvent) => string | undefined>(({ color }) => color);

  /** The names of the teams by their ids. With several of them, each training names its own. */
  readonly teamNames = input<ReadonlyMap<Id, string | undefined>>(new Map());

  private readonly host = viewChild.required<ElementRef<HTMLElement>>('host');
  private readonly isInBrowser = signal(false);
  private readonly reloads = signal(0);
  private readonly window = signal<CalendarWindow | null>(null, {
    equal: (a, b) => a?.start === b?.start && a?.end === b?.end,
  });

  private readonly isNarrow = watchNarrow();
  protected readonly span = signal<keyof typeof views>('month');
  /** The hours of a week would cut the titles short, which nobody can open on paper. */
  protected readonly isList = computed(() => this.isNarrow() || (this.paper.isInUse() && this.span() !== 'month'));
  protected readonly title = signal('');
  protected readonly calendar = signal<Calendar | null>(null);
  protected readonly paper = new CalendarPaper(this.calendar);
  protected readonly kit = resource({
    params: () => this.isInBrowser() || undefined,
    loader: () => import('../../grid/calendar-kit'),
  });

  /** Sources keep what they have loaded for this object, so a reload needs another one. */
  private readonly request = computed(() => {
    this.reloads();
    const window = this.window();
    return window && { ...window };
  });
  /** A source that fails does not hide the others. */
  protected readonly answers = resource({
    params: () => {
      const [window, sources] = [this.request(), this.sources()];
      return window && sources ? { window, sources } : undefined;
    },
    // Drawing thousands of entries takes a while. The tick of a team shows first, and several ticks are drawn together.
    loader: async ({ params, abortSignal }): Promise<Answers> => {
      const loads = Promise.allSettled(params.sources.map((load) => load(params.window)));
      await afterPaint();
      return abortSignal.aborted ? [] : loads;
    },
  });
  protected readonly hasFailed = computed(
    () => !this.answers.isLoading() && !!this.answers.value()?.some(({ status }) => status === 'rejected'),
  );
  /**
   * The platform then answers like to a visitor: private birthdays are missing, and no training is marked as cancelled.
   * Only the requests for those marks are refused.
   */
  protected readonly hasSessionEnded = computed(() => this.sessionExpiry.isRejected(this.authService.getToken()));
  /** The last entries stay while the next ones load. */
  private readonly entries = linkedSignal<Answers | undefined, CalendarDisplayEvent[]>({
    source: this.answers.value,
    computation: (answers, previous) =>
      answers?.flatMap((answer) => (answer.status === 'fulfilled' ? answer.value : [])) ?? previous?.value ?? [],
  });
  private readonly view = computed(() => views[this.span()][this.isList() ? 'narrow' : 'wide']);
  private readonly start = new CalendarStart({
    element: () => this.host().nativeElement,
    calendar: this.calendar,
    window: this.window,
    firstHour: () => this.firstHour(),
  });

  constructor() {
    afterNextRender(() => {
      this.isInBrowser.set(true);
      // A phone starts with the days of this month, whose entries need not wait until the library has been set up.
      if (this.isNarrow()) this.window.set(thisMonth());
    });
    followRecords(['game', 'person', 'team', 'training'], () => this.reload());
    afterRenderEffect((onCleanup) => {
      if (!this.kit.hasValue()) return;
      const { createCalendar, languageOptions, withSpokenKind, withTeam } = this.kit.value();
      const birthday = withColon(
        this.translate.instant('module.calendar.event_type.birthdate'),
        this.translate.getCurrentLang(),
      );
      const calendar = createCalendar(this.host().nativeElement, {
        ...languageOptions(this.dates.locale(), (day, pattern) => this.dates.date(day).format(pattern)),
        ...this.texts(),
        initialView: untracked(this.view),
        datesSet: ({ view }) => this.readDates(view),
        // Who moves from one entry to the next hears the weekday only, because the date stands in the cell around them.
        eventDidMount: ({ el, event }) => {
          if (event.start) el.setAttribute('aria-description', this.dates.date(event.start).format('LL'));
        },
        eventContent: (shown) => {
          const { entry, team }: { entry: CalendarDisplayEvent; team?: string } = shown.event.extendedProps as never;
          if (team) return withTeam(shown, team);
          return entry.extendedProps.eventType !== 'birthdate' || withSpokenKind(shown, birthday);
        },
        eventClick: ({ event }) => void this.editEvent(event.extendedProps['entry']),
      });
      calendar.render();
      this.calendar.set(calendar);
      onCleanup(() => calendar.destroy());
    });
    afterRenderEffect(() => {
      const calendar = this.calendar();
      if (calendar) this.kit.value()?.showView(calendar, this.view());
    });
    afterRenderEffect(() => this.draw());
    afterRenderEffect(() => {
      const window = this.calendar() && this.window();
      const isMissing = !this.entries().length && this.hasFailed();
      if (window) this.start.show(window, this.answers.hasValue() && !isMissing);
    });
  }

  /** The library has these in English only, at least for some languages. */
  private texts(): CalendarOptions {
    const text = (key: string, count?: number): string => this.translate.instant(key, { count });
    return {
      timedText: text('global.common.time'),
      eventsHint: text('module.calendar.events'),
      noEventsText: text('module.calendar.no_events'),
      closeHint: text('global.common.close'),
      moreLinkText: (count) => text('global.state.and_more', count),
      moreLinkHint: (count) => `${text('global.button.show_more')} (${count})`,
    };
  }

  /** Shows the new heading first. With hundreds of teams, drawing the dates below it takes a while. */
  protected async move(step: 'prev' | 'next' | 'today'): Promise<void> {
    this.start.expectToday(step === 'today');
    const calendar = this.calendar();
    if (!calendar) return;
    calendar.pauseRendering();
    calendar[step]();
    // The library announces new dates only once it has drawn them.
    this.readDates(calendar.view);
    await afterPaint();
    calendar.resumeRendering();
  }

  private readDates({ activeStart, activeEnd, title }: ViewApi): void {
    this.window.set({ start: activeStart.toISOString(), end: activeEnd.toISOString() });
    this.title.set(title);
  }

  protected async goToToday(): Promise<void> {
    await this.move('today');
    this.start.showToday();
  }

  protected reload(): void {
    // Unlike the resource's own `reload`, this also replaces a load that is under way.
    this.reloads.update((count) => count + 1);
  }

  private firstHour(): number | null {
    if (this.isNarrow() || this.span() === 'month') return null;
    const hours = this.entries().flatMap(({ allDay, start }) => (allDay ? [] : new Date(start).getHours()));
    return Math.min(...hours, this.kit.value()!.latestFirstHour);
  }

  private draw(): void {
    const names = this.teamNames();
    const events = this.entries().map((entry) => {
      const { id, start, end, allDay = false } = entry;
      const { eventType, teamId } = entry.extendedProps;
      // Birthdays belong to no team, and stand back behind what does.
      const color = eventType === 'birthdate' ? 'var(--line)' : this.colourOf()(entry);
      // The title of a game names its teams.
      const team = eventType === 'training' && names.size > 1 ? names.get(teamId) : undefined;
      return {
        // By its id the library finds what it has drawn already. A birthday has the same id every year.
        id: [eventType, teamId, id, start].join(),
        title: this.entrySources.titleOf(entry),
        start,
        end,
        allDay,
        ...(color && { color }),
        extendedProps: { entry, team },
      };
    });
    this.calendar()?.setOption('events', events);
  }

  private async editEvent(eventData: CalendarDisplayEvent): Promise<void> {
    await openCalendarModal(this.injector, { type: 'view', eventData });
  }
}
