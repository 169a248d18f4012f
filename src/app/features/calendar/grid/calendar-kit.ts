import { Calendar } from 'fullcalendar';
import type { CalendarOptions, EventDisplayInfo, ViewApi } from 'fullcalendar';
import dayGrid from 'fullcalendar/daygrid';
import list from 'fullcalendar/list';
import ca from 'fullcalendar/locales/ca';
import de from 'fullcalendar/locales/de';
import el from 'fullcalendar/locales/el';
import enGb from 'fullcalendar/locales/en-gb';
import es from 'fullcalendar/locales/es';
import eu from 'fullcalendar/locales/eu';
import fi from 'fullcalendar/locales/fi';
import fr from 'fullcalendar/locales/fr';
import gl from 'fullcalendar/locales/gl';
import it from 'fullcalendar/locales/it';
import nb from 'fullcalendar/locales/nb';
import pt from 'fullcalendar/locales/pt';
import ru from 'fullcalendar/locales/ru';
import sv from 'fullcalendar/locales/sv';
import classic from 'fullcalendar/themes/classic';
import { Fragment, h } from 'fullcalendar/preact';
import timeGrid from 'fullcalendar/timegrid';
import { timeText } from '@core/days/dates';

export type { Calendar, CalendarOptions, ViewApi };

/** A week without an earlier entry opens at this hour. */
export const latestFirstHour = 16;

const todaysDate = ({ isToday }: { isToday: boolean }) => (isToday ? 'calendar-todays-date' : '');

type Moment = Record<'hour' | 'minute', number>;
const timeOf = (moment?: Moment | null) => (moment ? timeText(moment.hour, moment.minute) : []);

type Format = (day: Date, pattern: string) => string;
interface Shown {
  start: { year: number; month: number; day: number };
  end?: Shown['start'] | null;
}

/**
 * Returns the options for a date locale. The library takes the names of days and months from the browser; where that
 * has none, as Chrome for Basque and Galician, `format` writes them and the times are written as in Spanish.
 */
export function languageOptions(locale: string, format: Format): CalendarOptions {
  // The browser counts twelve hours in Greek, where the rest of the application counts twenty-four.
  if (locale === 'el') return { locale: 'el-u-hc-h23' };
  // The browser ends a span of time with "Uhr" in German, which would take a second line.
  if (locale === 'de') return { locale, eventTimeFormat: ({ start, end }) => [start, end].flatMap(timeOf).join('–') };
  if (Intl.DateTimeFormat.supportedLocalesOf(locale).length) return { locale };
  const write = ({ year, month, day }: Shown['start'], pattern: string) => format(new Date(year, month, day), pattern);
  const as = (pattern: string) => (shown: Shown) => write(shown.start, pattern);
  const week = ({ start, end }: Shown) => `${write(start, 'L')} – ${write(end ?? start, 'L')}`;
  // What screen readers say has no option. It stands before the visible text, which is hidden from them.
  const rewriteSpoken = ({ el, date }: { el: HTMLElement; date: Date }) => {
    const visible = el.querySelector(':scope > [aria-hidden], :scope > [role=presentation] > [aria-hidden]');
    const day = el.dataset['date'];
    const text = day ? format(new Date(`${day}T00:00`), 'LL') : format(date, 'dddd');
    visible?.previousElementSibling?.replaceChildren(text);
  };
  return {
    locale: [locale, 'es'],
    popoverFormat: as('LL'),
    listDayFormat: as('dddd'),
    listDayAltFormat: as('LL'),
    dayHeaderDidMount: rewriteSpoken,
    dayCellDidMount: rewriteSpoken,
    views: {
      month: { titleFormat: as('MMMM YYYY'), dayHeaderFormat: as('ddd') },
      week: { titleFormat: week, dayHeaderFormat: as('ddd D') },
      day: { titleFormat: as('LL'), dayHeaderFormat: as('dddd') },
    },
  };
}

/** Shows the hours of a week or a day in a box that scrolls, and everything else in full height. */
export function showView(calendar: Calendar, view: string): void {
  calendar.setOption('height', view.startsWith('timeGrid') ? 'max(440px, 100dvh - 350px)' : 'auto');
  calendar.changeView(view);
}

/** Returns an entry's text for `eventContent`. Screen readers hear `kind` in place of the pictures in its title. */
export function withSpokenKind({ event, timeText, timeClass, titleClass }: EventDisplayInfo, kind: string) {
  const parts = event.title.split(/(\p{Extended_Pictographic})/u);
  const title = parts.map((part, i) => (i % 2 ? h('span', { 'aria-hidden': true }, part) : part));
  return h(
    Fragment,
    null,
    timeText && h('div', { class: timeClass }, timeText),
    h('div', { class: titleClass }, h('span', { class: 'visually-hidden' }, kind), title),
  );
}

/** Returns an entry's text for `eventContent`, with its team in a line of its own. */
export function withTeam({ event, timeText, timeClass, titleClass }: EventDisplayInfo, team: string) {
  return h(
    Fragment,
    null,
    timeText && h('div', { class: timeClass }, timeText),
    h('div', { class: titleClass }, event.title, h('small', { class: 'calendar-entry-team' }, team)),
  );
}

/** Creates the library's calendar. Import this file on demand and in the browser only. */
export function createCalendar(element: HTMLElement, options: CalendarOptions): Calendar {
  return new Calendar(element, {
    plugins: [dayGrid, timeGrid, list, classic],
    locales: [ca, de, el, enGb, es, eu, fi, fr, gl, it, nb, pt, ru, sv],
    headerToolbar: false,
    height: 'auto',
    dayMaxEvents: 5,
    eventDisplay: 'block',
    eventInteractive: true,
    eventClass: 'calendar-entry',
    rowEventInnerClass: 'calendar-entry-text',
    eventTimeFormat: { hour: 'numeric', minute: '2-digit' },
    eventTimeClass: 'calendar-entry-time',
    slotDuration: '01:00',
    slotMinHeight: 30,
    scrollTime: { hours: latestFirstHour },
    noEventsClass: 'calendar-no-entries',
    // Entries are drawn one pixel lower than this.
    eventMinHeight: 25,
    rowMoreLinkClass: 'calendar-more',
    tableHeaderClass: 'calendar-heading',
    listDayClass: ({ isToday }) => `calendar-listed-day ${isToday ? 'calendar-today' : ''}`,
    listDayHeaderClass: 'calendar-heading',
    listDayHeaderInnerClass: todaysDate,
    dayHeaderInnerClass: todaysDate,
    dayCellTopInnerClass: todaysDate,
    ...options,
    views: {
      // Two weeks of a month would have the same title, and a screen reader would not tell that another one is shown.
      week: { titleFormat: { year: 'numeric', month: 'short', day: 'numeric' } },
      // On a phone, the title may have scrolled out of sight.
      day: { listDayAltFormat: { year: 'numeric', month: 'long', day: 'numeric' } },
      ...options.views,
      // A month does not scroll by itself, and a reset would lay out the page once more.
      dayGrid: { scrollTimeReset: false, dayRowClass: 'calendar-month-week' },
      // More birthdays would push the hours out of sight.
      timeGrid: { dayMaxEvents: 2 },
      // More entries at the same hour than this would be stripes without a text.
      timeGridWeek: { eventMaxStack: 2, displayEventEnd: false },
      timeGridDay: { eventMaxStack: 8 },
    },
  });
}
