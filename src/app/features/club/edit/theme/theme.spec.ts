import type { ClubImagesRecord, ClubStylesRecord } from '@core/records';
import type { ClubPictures } from '@core/services/images.service';
import { completeTheme } from './theme-colours';
import { fontPicker } from './theme-fonts';
import { imageValues } from './theme-images';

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
    expect(Object.keys(theme)).toHaveLength(12);
  });

  it('sends the address of an untouched image, and an empty text for a removed or unknown one', () => {
    const stored = { navbar: '1', splash: '2', coach: '3', user: null } as unknown as ClubImagesRecord;
    const addresses = { navbar: '/navbar.png', splash: '/splash.png', user: '/user.jpg', team: '/team.png' };
    const values = imageValues(stored, addresses as ClubPictures, { splash: '', coach: 'data:new' });
    expect(values).toMatchObject({ navbar: '/navbar.png', splash: '', coach: 'data:new', user: '/user.jpg', team: '' });
    expect(Object.keys(values)).toHaveLength(13);
  });

  it('sorts the fonts by name and keeps their stored numbers', () => {
    expect(fontPicker).toHaveLength(46);
    expect(fontPicker[0]).toEqual({ value: 37, name: 'Aldrich' });
    expect(fontPicker.at(-1)).toEqual({ value: 15, name: 'Titillium Web' });
  });
});
