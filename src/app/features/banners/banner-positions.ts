/*
 * Lists the positions that a banner can have, with the translation key of each name.
 */
import type { BannerRecord } from '@core/records';

export const bannerPositions: { value: BannerRecord['position']; name: string }[] = [
  { value: 'left', name: 'global.navigation.left_side' },
  { value: 'right', name: 'global.navigation.right_side' },
  { value: 'top', name: 'global.navigation.top_side' },
];
