/** The pages that both the calendar area and the attendance area mount. */

export const clubCalendarPage = {
  loadComponent: () => import('./club-calendar/calendar-admin.component').then((m) => m.CalendarAdminComponent),
};
export const configPage = {
  loadComponent: () => import('./config/calendar-config.component').then((m) => m.CalendarConfigComponent),
};
