/*
 * Builds a calendar from a fixed set of plugins, locales and display defaults, with the caller's
 * options on top.
 */
import { Calendar } from 'fullcalendar';
import type { CalendarOptions } from 'fullcalendar';
import dayGrid from 'fullcalendar/daygrid';
import list from 'fullcalendar/list';
import ca from 'fullcalendar/locales/ca';
import enGb from 'fullcalendar/locales/en-gb';
import es from 'fullcalendar/locales/es';
import classic from 'fullcalendar/themes/classic';
import timeGrid from 'fullcalendar/timegrid';

export type { Calendar };

/** Creates the library's calendar. Import this file on demand and in the browser only. */
export function createCalendar(element: HTMLElement, options: CalendarOptions): Calendar {
  // The caller's options come last, so a value there replaces the default whole. Passing `plugins:
  // [list]`, for example, leaves a calendar with that one plugin instead of adding to these four.
  return new Calendar(element, {
    plugins: [dayGrid, timeGrid, list, classic],
    locales: [es, ca, enGb],
    headerToolbar: false,
    height: 'auto',
    dayMaxEvents: 5,
    eventDisplay: 'block',
    eventInteractive: true,
    eventClass: 'calendar-entry',
    rowEventInnerClass: 'calendar-entry-text',
    eventTimeFormat: { hour: 'numeric', minute: '2-digit' },
    ...options,
  });
}
