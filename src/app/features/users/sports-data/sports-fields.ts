import type { SportsData } from '@communications/api-users.service';
import type { Id, Json } from '@core/records';
import { gramsOf, kilogramsOf } from '@core/weights';

export type FieldValue = string | number | null;

export interface Choice {
  id: Id | null;
  /** A catalogue key or a text. */
  title: string;
}

export interface SportsField {
  key: string;
  title: string;
  /** The path from the member's record to the record that holds the field. */
  parents: readonly string[];
  type: 'input' | 'number' | 'text' | 'selector';
  selector?: 'positions' | 'laterality' | 'equipment';
  pattern?: RegExp;
  /** Replaces `pattern` in a form that drops decimals instead of refusing them. */
  decimalPattern?: RegExp;
  unit?: 'cm' | 'kg';
}

const count = { type: 'number', pattern: /^\d*$/ } as const;
/** Lengths are stored as whole centimetres. No form takes a height of 1.80, which would become 1. */
const wholeLength = { pattern: /^[1-9]\d*$/, decimalPattern: /^[1-9](\d+(\.\d+)?)?$/ };
const length = { type: 'number', unit: 'cm', ...wholeLength } as const;
/** Four digits before the mark would be grams. */
const weight = { type: 'number', unit: 'kg', pattern: /^[1-9]\d{0,2}(\.\d+)?$/ } as const;
const position = { type: 'selector', selector: 'positions' } as const;
const size = { type: 'selector', selector: 'equipment', parents: ['userDataSeason', 'equipment'] } as const;
const player = { parents: ['playerOne'] };
const body = { parents: ['userDataSeason'] };
const coach = { parents: ['coachOne'] };

export const formPlayer: readonly SportsField[] = [
  { key: 'number', title: 'global.common.dorsal', ...player, ...count },
  { key: 'numberSeasons', title: 'global.placeholder.seasons_in_club', ...player, ...count },
  { key: 'position', title: 'global.common.position', ...player, ...position },
  { key: 'secondPosition', title: 'global.common.second-position', ...player, ...position },
  { key: 'thirdPosition', title: 'global.common.third-position', ...player, ...position },
  { key: 'sportsName', title: 'global.common.pseudonym', ...player, type: 'input' },
  { key: 'laterality', title: 'global.common.laterality', ...body, type: 'selector', selector: 'laterality' },
  { key: 'height', title: 'global.common.height', ...body, ...length },
  { key: 'weight', title: 'global.common.weight', ...body, ...weight },
  { key: 'wingspan', title: 'global.inscription.wingspan', ...body, ...length },
  { key: 'sizeShirt', title: 'global.common.shirt_size', ...size },
  { key: 'sizeTrouser', title: 'global.common.trouser_size', ...size },
  { key: 'licenseNumber', title: 'global.placeholder.license-number', ...player, type: 'input' },
  { key: 'coachOpinion', title: 'global.common.coach-opinion', ...player, type: 'text' },
];

export const formCoach: readonly SportsField[] = [
  { key: 'numberSeasons', title: 'global.placeholder.seasons_in_club', ...coach, ...count },
  { key: 'position', title: 'global.common.position', ...coach, ...position },
];

export const lateralities: Choice[] = [
  { id: null, title: 'global.common.unknown' },
  { id: 'LEFT', title: 'global.common.left' },
  { id: 'RIGHT', title: 'global.common.right' },
  { id: 'BOTH', title: 'global.common.ambidextrous' },
];

export const sizes: Choice[] = [
  { id: null, title: 'module.user.no_size' },
  ...['6', '8', '10', '12', '14', 'XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL'].map((id) => ({ id, title: id })),
];

export const noPosition: Choice = { id: null, title: 'global.positions.player.NO' };

/** The platform's staff positions, for a coach whose team has no section. */
export const staffPositions: Choice[] = Object.entries({
  ENP: '45',
  ENA: '44',
  DEL: '42',
  PRF: '48',
  DLC: '43',
  FTP: '46',
  MED: '47',
}).map(([code, id]) => ({ id, title: `global.positions.coach.${code}` }));

/** Where the path meets a list, its first element is read. */
function storedValue(member: object, { parents, key }: SportsField): FieldValue {
  const holder = parents.reduce<Json | undefined>((record, name) => [record?.[name]].flat()[0] as Json, member as Json);
  return (holder?.[key] ?? null) as FieldValue;
}

/** Returns the stored values as people read them. */
export const shownValues = (member: object, fields: readonly SportsField[]): Record<string, FieldValue> =>
  Object.fromEntries(fields.map((field) => [field.key, shownValue(member, field)]));

function shownValue(member: object, field: SportsField): FieldValue {
  const stored = storedValue(member, field);
  return field.unit === 'kg' && stored !== null ? kilogramsOf(Number(stored)) : stored;
}

/** Puts every field under its path. One with its present value goes back as it is stored, even if it is no offered choice. */
export function bodyOf(
  fields: readonly SportsField[],
  present: object,
  values: Record<string, FieldValue>,
): SportsData {
  const sent: Json = {};
  for (const field of fields) {
    const holder = field.parents.reduce((record, name) => (record[name] ??= {}) as Json, sent);
    const isChanged = values[field.key] !== shownValue(present, field);
    const value = isChanged ? typedValue(field, values[field.key]) : storedValue(present, field);
    holder[field.key] = value === '' ? null : value;
  }
  return sent;
}

function typedValue({ type, unit }: SportsField, value: FieldValue): FieldValue {
  if (type !== 'number' || value === null || value === '') return value;
  return unit === 'kg' ? gramsOf(Number(value)) : Math.trunc(Number(value));
}
