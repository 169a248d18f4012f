/**
 * The recurrence library writes a DTSTART line and an RRULE line; the platform keeps one line, the rule first:
 * "RRULE:FREQ=MONTHLY;DTSTART=20240901T000000Z".
 * Kept apart from recurrence.ts because this file is part of the initial bundle.
 */
export function recurrenceInOneLine(text: string): string {
  const start = /DTSTART[^]*?(?=RR)/.exec(text);
  if (!start) return text;
  const [name, value = ''] = start[0].split(':');
  const rule = text.slice(start.index + start[0].length).split(/DTSTART[^]*?(?=RR)/)[0];
  return `${rule};${name}=${value}`;
}
