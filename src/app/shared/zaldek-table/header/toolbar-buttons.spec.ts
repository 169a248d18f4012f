/*
 * Checks that the toolbar functions leave out buttons and menus that offer nothing to press.
 */
import type { TableButton } from '../table-settings';
import { desktopButtons, mobileButtons } from './toolbar-buttons';

describe('the toolbar', () => {
  const isHidden = { condition: () => false };
  const entry = { text: 'example', broadcastKey: 'example' };

  it.each<[string, TableButton, number]>([
    ['a menu', { type: 'list', options: [entry] }, 1],
    ['a menu whose condition fails', { type: 'list', ...isHidden, options: [entry] }, 0],
    ['a menu whose entries are all hidden', { type: 'list', options: [{ ...entry, ...isHidden }] }, 0],
    ['a button whose condition fails', { type: 'primary', ...entry, ...isHidden }, 0],
  ])('shows %s only if it can be used', (_, button, shown) => {
    // Each case holds a single button, so the length is 1 or 0. Without buttonsMobile the mobile
    // function falls back to buttonsDesktop, so one setting tests both.
    expect(desktopButtons({ buttonsDesktop: [button] })).toHaveLength(shown);
    expect(mobileButtons({ buttonsDesktop: [button] })).toHaveLength(shown);
  });
});
