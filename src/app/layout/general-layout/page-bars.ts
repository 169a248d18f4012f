import { pathOf } from '@core/back-history';

const wordsOf = (text: string) => new Set(text.split(' '));

/** Pages shown without navigation bars, identified by a URL segment. */
const alonePages = wordsOf(
  '404 login logout redirect user-registration user-rol user-mail club-registration successfull-registration ' +
    'pass-reset pass-changed unauthorized unavailable dataprotection select-user-recover',
);
/** On phones these pages keep the top bar for its back button. */
const stepPages = wordsOf('user-validation pass-recovery pass-recovery-sent select-club');

export const isAdminPage = (address: string): boolean => /^(\/[^/]+)?\/admin(\/|$)/.test(address);

/** Returns which bars a page has: the top bar of wide screens, and the top and bottom bars of phones. */
export function barsOf(address: string): { desktop: boolean; phone: boolean; bottom: boolean } {
  const segments = pathOf(address).split('/');
  const phone = !segments.some((segment) => alonePages.has(segment));
  const all = phone && !segments.some((segment) => stepPages.has(segment));
  return { desktop: all, phone, bottom: all };
}
