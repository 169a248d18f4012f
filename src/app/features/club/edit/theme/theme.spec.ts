/*
 * Pins down how stored styles are completed and how fonts keep their numbers after sorting.
 */
import type { ClubStylesRecord } from '@core/records';
import { completeTheme } from './theme-colours';
import { fontPicker } from './theme-fonts';

describe('the theme editor', () => {
  it('fills the gaps of a stored theme, reads fonts as numbers and drops other fields', () => {
    const stored = {
      id: '4',
      linkColor: '7,93,45',
      primaryZaldek: null,
      fontMain: '43',
    } as unknown as ClubStylesRecord;
    const theme = completeTheme(stored);
    expect(theme).toMatchObject({ linkColor: '7,93,45', primaryZaldek: '220,90,56', fontMain: 43, fontGeneral: 5 });
    // `toMatchObject` ignores extra keys, so this count of ten colours and two fonts is what
    // proves that `id` was dropped.
    expect(Object.keys(theme)).toHaveLength(12);
  });

  it('sorts the fonts by name and keeps their stored numbers', () => {
    expect(fontPicker).toHaveLength(46);
    // Aldrich comes first by name but is 37th in the unsorted list.
    expect(fontPicker[0]).toEqual({ value: 37, name: 'Aldrich' });
    expect(fontPicker.at(-1)).toEqual({ value: 15, name: 'Titillium Web' });
  });
});
