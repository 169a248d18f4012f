import { dayOf } from '@core/days/dates';
import { returningAttribute } from '@core/scroll-position';
import { hasTopLayer } from '@shared/dialogs/close-top-layer';
import type { Calendar } from '../../grid/calendar-kit';
import type { CalendarWindow } from '../entries';

/** What the start needs to know of the calendar. */
interface Grid {
  element(): HTMLElement;
  calendar(): Calendar | null;
  /** The dates that are shown now. */
  window(): CalendarWindow | null;
  /** The hour of the first entry, or null if the dates are shown without a box of hours. */
  firstHour(): number | null;
}

/** Scrolls new dates to where people start to read: at today, else at the first day. */
export class CalendarStart {
  /** The dates that were shown with their entries. A later load of them moves nothing. */
  private placed: CalendarWindow | null = null;
  /** Where the page stood when the latest dates were shown. Whoever has scrolled since then stays there. */
  private rested: { window: CalendarWindow; top: number } | null = null;
  private isTodayWanted = false;

  constructor(private readonly grid: Grid) {}

  /** New dates are shown at once and again with their entries, which make room for themselves. */
  show(window: CalendarWindow, hasEntries: boolean): void {
    if (window === this.placed) return;
    if (hasEntries) this.placed = window;
    this.placeSoon(window, hasEntries);
  }

  /** Says whether the dates to come are those of the "today" button, which also moves the focus. */
  expectToday(isExpected: boolean): void {
    this.isTodayWanted = isExpected;
  }

  /** The focus waits for the entries, if those are still loading. */
  showToday(): void {
    const window = this.grid.window();
    if (window) this.placeSoon(window, window === this.placed);
  }

  /**
   * The library draws new entries with the next frame, and then makes room for them. Somebody may have moved on by then,
   * and what is still drawn would take the focus only to be removed.
   */
  private placeSoon(window: CalendarWindow, hasEntries: boolean): void {
    const place = () => window === this.grid.window() && this.place(window, hasEntries);
    requestAnimationFrame(() => requestAnimationFrame(place));
  }

  private place(window: CalendarWindow, hasEntries: boolean): void {
    const page = this.grid.element().ownerDocument;
    const root = page.documentElement;
    const isTodayWanted = this.isTodayWanted;
    if (hasEntries) this.isTodayWanted = false;
    // After a step back the page returns to where it was left. An open menu would follow its button off the screen.
    if (root.hasAttribute(returningAttribute) || hasTopLayer(page)) return;
    const hours = this.grid.firstHour();
    const hasScrolled = this.rested?.window === window && this.rested.top !== root.scrollTop;
    if (hours !== null) this.grid.calendar()?.scrollToTime({ hours });
    else if (isTodayWanted || !hasScrolled) this.showDay(this.firstDay(), root);
    this.rested = { window, top: root.scrollTop };
    if (isTodayWanted && hasEntries) this.focusToday(hours === null);
  }

  /** A list goes on with the day below the calendar's bar. A month stays where it is if the day is in sight. */
  private showDay(day: Element | null, root: Element): void {
    if (!day) return;
    const isListed = day.matches('.calendar-listed-day, .calendar-no-entries');
    const isBelowOthers = isListed && !!day.previousElementSibling;
    const list = this.grid.element();
    const above = isBelowOthers && `${day.getBoundingClientRect().top - list.getBoundingClientRect().top}px`;
    // The last days of a month could not get there without room below them.
    list.style.setProperty('--above-start', above || null);
    const { scrollTop } = root;
    day.scrollIntoView({ block: isBelowOthers ? 'start' : 'nearest' });
    // At the lower edge, nobody would see the next week.
    if (!isListed && root.scrollTop !== scrollTop) day.scrollIntoView({ block: 'center' });
  }

  /**
   * Returns today or, in a list, the next day with an entry or the words that there is none. A month next to today's may show
   * today, too, but starts at the top.
   */
  private firstDay(): Element | null {
    const days = [...this.grid.element().querySelectorAll<HTMLElement>('[data-date]')];
    const now = new Date();
    const view = this.grid.calendar()?.view;
    const isNow = !!view && now >= view.currentStart && now < view.currentEnd;
    const next = isNow ? (days.find(({ dataset }) => dataset['date']! >= dayOf(now)) ?? days.at(-1)) : days.at(0);
    // The heading of a listed day sticks to the top while its entries are in sight.
    return next?.closest('.calendar-listed-day') ?? next ?? this.grid.element().querySelector('.calendar-no-entries');
  }

  /**
   * Somebody without a mouse would have to pass all entries before today's. Screen readers read out the day as well. A week
   * has all entries without a time before the others.
   */
  private focusToday(preventScroll: boolean): void {
    const today = dayOf(new Date());
    let date = '';
    let first: { date: string; entry: HTMLElement } | undefined;
    // Each entry stands in or below its day.
    for (const element of this.grid.element().querySelectorAll<HTMLElement>('[data-date], [tabindex="0"]')) {
      date = element.dataset['date'] ?? date;
      if (element.tabIndex === 0 && date >= today && (!first || date < first.date)) first = { date, entry: element };
    }
    if (first) focusOnceShown(first.entry, { preventScroll });
  }
}

/** The library hides a new entry until it has measured it, and a hidden one takes no focus. */
function focusOnceShown(entry: HTMLElement, options: FocusOptions, framesLeft = 30): void {
  entry.focus(options);
  if (entry.ownerDocument.activeElement === entry || !framesLeft) return;
  requestAnimationFrame(() => focusOnceShown(entry, options, framesLeft - 1));
}
