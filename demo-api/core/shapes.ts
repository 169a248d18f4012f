/**
 * What a part of a request's body must be: a test such as `text`, a list of equal items, a record with these members, or
 * exactly this value. The name of a member that may be missing ends in "?".
 */
export type Shape = Test | readonly Shape[] | { readonly [member: string]: Shape } | string | number | boolean | null;
type Test = (value: unknown) => boolean;

const textLike =
  (pattern: RegExp): Test =>
  (value) =>
    typeof value === 'string' && pattern.test(value);

export const any: Test = () => true;
export const text: Test = (value) => typeof value === 'string';
/** An id is never empty. */
export const id = textLike(/./);
export const number: Test = (value) => typeof value === 'number';
export const flag: Test = (value) => typeof value === 'boolean';
/** A record with members of any name. */
export const record = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
export const day = textLike(/^\d{4}-\d\d-\d\d$/);
export const instant = textLike(/^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:\d\d)$/);
/** A file without the prefix that tells its type. */
export const base64 = textLike(/^[A-Za-z\d+/]+=*$/);
/** 9 to 15 digits, as a text or a number. */
export const phone: Test = (value) => /^\d{9,15}$/.test(String(value));
export const dataUrl = textLike(/^data:[^,]+;base64,/);

export const either =
  (...shapes: Shape[]): Test =>
  (value) =>
    shapes.some((shape) => !faultsOf(shape, value).length);
export const nullable = (shape: Shape): Test => either(shape, null);

/** Names each member that is missing, unknown or of the wrong type. An empty record changes nothing, so it fits no form. */
export function faultsOf(shape: Shape, value: unknown, path = 'body'): string[] {
  const wrong = [`${path} is of the wrong type`];
  if (typeof shape === 'function') return shape(value) ? [] : wrong;
  if (shape === null || typeof shape !== 'object') return shape === value ? [] : wrong;
  if (isList(shape)) {
    if (!Array.isArray(value)) return wrong;
    return [...new Set(value.flatMap((item) => faultsOf(shape[0], item, `${path}[]`)))];
  }
  if (!record(value)) return wrong;
  if (!Object.keys(value).length && Object.keys(shape).length) return [`${path} is empty`];
  const unknown = Object.keys(value).filter((name) => !(name in shape) && !(`${name}?` in shape));
  return [
    ...unknown.map((name) => `${path}.${name} is unknown`),
    ...Object.entries(shape).flatMap(([member, inner]) => {
      const name = member.replace(/\?$/, '');
      if (name in value) return faultsOf(inner, value[name], `${path}.${name}`);
      return name === member ? [`${path}.${name} is missing`] : [];
    }),
  ];
}

/**
 * Names what keeps a body from the closest of these forms. Returns undefined if it has one of them. Closest is the form
 * that knows all members of the body and lacks the fewest.
 */
export function misfitOf(forms: Record<string, Shape>, body: unknown): string | undefined {
  const tries = Object.entries(forms).map(([name, shape]) => ({ name, faults: faultsOf(shape, body) }));
  const strange = (faults: string[]) => faults.filter((fault) => !fault.endsWith('missing')).length;
  const [{ name, faults }] = tries.sort(
    (a, b) => strange(a.faults) - strange(b.faults) || a.faults.length - b.faults.length,
  );
  return faults.length ? `${name}: ${faults.join(', ')}` : undefined;
}

const isList = (shape: object): shape is readonly Shape[] => Array.isArray(shape);
