/**
 * Whether the page was drawn by a rendering server whose clock shows another time than the device's (see src/index.html).
 * What depends on the day and the hour is then loaded anew.
 */
export const readsOtherClock = ({ documentElement }: Document): boolean =>
  documentElement.getAttribute('data-clock') === 'other';
