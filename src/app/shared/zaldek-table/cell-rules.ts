import { valueOf } from './table-settings';
import type { ConditionalClass, ConditionalDataClass } from './table-settings';

/** Returns a cell's CSS classes, based on its own value. */
export const cellClasses = (rules: readonly ConditionalClass[] | undefined, value: unknown): string =>
  joinClasses(rules?.map((rule) => classOf(rule, value)));

/** Returns the CSS classes that apply to all cells of a row. */
export const rowClasses = (rules: readonly ConditionalDataClass[] | undefined, row: object): string =>
  joinClasses(rules?.map((rule) => classOf(rule, valueOf(row, rule.columnName))));

const joinClasses = (classes?: (string | undefined)[]) => classes?.filter(Boolean).join(' ') ?? '';

const classOf = ({ operator, value, trueClass, falseClass }: ConditionalClass, compared: unknown) =>
  (operator === '>' ? isGreater(compared, value) : isEqual(compared, value)) ? trueClass : falseClass;

const isMissing = (value: unknown) => value === null || value === undefined;
const isText = (value: unknown): value is string => typeof value === 'string';

/** Converts like `Number`, except that arrays and objects are always NaN. */
const numberOf = (value: unknown) => (value !== null && typeof value === 'object' ? NaN : Number(value));

function isEqual(a: unknown, b: unknown): boolean {
  if (isMissing(a) || isMissing(b)) return isMissing(a) && isMissing(b);
  return isText(a) && isText(b) ? a === b : numberOf(a) === numberOf(b);
}

const isGreater = (a: unknown, b: unknown): boolean => (isText(a) && isText(b) ? a > b : numberOf(a) > numberOf(b));
