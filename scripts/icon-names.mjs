/** Icons that the free set lacks (paid or retired ones), each with the free icon that is drawn in its place. */
export const standIns = {
  'calendar-o': 'calendar',
  'file-check': 'file-circle-check',
  'file-plus': 'file-circle-plus',
  'file-user': 'id-badge',
  'sort-alt': 'arrows-up-down',
};

/** Icons that no source file spells out: their names are put together at run time or sent by the platform. */
export const namedAtRunTime = [
  // The platform marks reported posts with it in the news desk's table.
  'triangle-exclamation',
];
