/*
 * Checks the rules of the basket on small made-up registrations: what is covered, which optional
 * groups are offered, and how many options their bounds allow.
 */
import type { InscriptionRecord, OptionalGroup } from '@core/records';
import { boundKey, coveredBy, meetsBounds, offeredGroups } from './basket-rules';

const titled = (id: string) => ({ id, title: `Title ${id}` });
const group = (title: string, ...ids: string[]) =>
  ({ title, min: 1, childInscriptionsOptional: ids.map(titled) }) as OptionalGroup;

describe('the rules of the basket', () => {
  it('cover each registration once, children after their parent and options last', () => {
    const held = [{ ...titled('1'), childInscriptions: [titled('3')] }, titled('2'), titled('3')];
    // Registration 3 is both a child of 1 and held itself, yet comes once, right after 1. The
    // entries must equal bare titles, so 1 comes back without its children.
    expect(coveredBy(held, [titled('4'), titled('2')])).toEqual(['1', '3', '2', '4'].map(titled));
  });

  it("drop vanished options and emptied groups, and keep the club's order", () => {
    const held = [
      {
        ...titled('1'),
        childInscriptionsGroups: [group('Gone', '9'), group('Bus', '6', '9', '5'), group('Lunch', '5')],
      },
    ];
    // Only 5 and 6 still exist, so 9 leaves 'Bus' and empties 'Gone'. The heading then falls to
    // 'Bus', the first group left.
    const groups = offeredGroups(held, [titled('5'), titled('6')] as InscriptionRecord[]);
    expect(
      groups.map(({ heading, title, inscriptions }) => [heading, title, ...inscriptions.map(({ id }) => id)]),
    ).toEqual([
      ['Title 1', 'Bus', '6', '5'],
      [undefined, 'Lunch', '5'],
    ]);
  });

  // Null leaves a side open, whereas 0 is a real bound: as a maximum it allows only a count of 0.
  it.each([
    [2, 2, 'choose_exact', [2]],
    [1, 2, 'choose_between', [1, 2]],
    [null, 0, 'choose_max', [0]],
    [0, null, 'choose_min', [0, 1, 2, 3]],
    [null, null, '', [0, 1, 2, 3]],
  ])('read the bounds %s to %s', (min, max, key, allowed) => {
    expect(boundKey({ min, max }).split('.').at(-1)).toBe(key);
    expect([0, 1, 2, 3].filter((count) => meetsBounds({ min, max }, count))).toEqual(allowed);
  });
});
