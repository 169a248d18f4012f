/** Whether a movement is charged once or as a series of dues. */
export const chargeKinds = [
  { id: false, name: 'module.accounting.transaction_simple' },
  { id: true, name: 'module.accounting.transaction_multiple' },
];

/** The months between two dues. */
export const dueIntervals = [
  { id: 1, name: 'module.accounting.one_month' },
  { id: 2, name: 'module.accounting.two_month' },
  { id: 3, name: 'module.accounting.three_month' },
  { id: 6, name: 'module.accounting.six_month' },
  { id: 12, name: 'module.accounting.one_year' },
];

/** A series ends on a day, or after a number of dues. */
export const seriesEnds = [
  { id: 'date', name: 'module.calendar.end_on_date' },
  { id: 'times', name: 'module.calendar.number_ends' },
];
