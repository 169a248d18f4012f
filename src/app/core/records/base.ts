/** A string of digits ("12"); "-1" means none. */
export type Id = string;
/** "2024-03-05": a calendar day, never shifted by a time zone. */
export type Day = string;
/** "2024-03-05T18:30:00.000Z" */
export type Instant = string;
/** A day as midnight UTC, "2024-03-05T00:00:00.000+00:00" (accounting). */
export type DayZ = string;
/** A whole number of minor units of the club's currency (19.99 € = 1999). */
export type Money = number;
/**
 * A data URL in a request, and the stored name or URL in a response. An unchanged file is sent back as it was received.
 */
export type FileText = string;
/** HTML written by users, which must be sanitised before it is shown. */
export type Html = string;
/** "220,90,56": hue, saturation and lightness. */
export type Hsl = string;
/** "#ffffff" */
export type Hex = string;
/** The platform adds fields of its own to many records. */
export type Json = Record<string, unknown>;
/** The fields of a record as a form sends them: any may be left out, and an empty one is null. */
export type Editable<T> = { [Key in keyof T]?: T[Key] | null };
