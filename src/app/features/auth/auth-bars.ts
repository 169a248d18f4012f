import { usePage } from '@layout/use-page';
import type { PageSettings } from '@layout/use-page';

/** `usePage` for the sign-in area, whose pages have a light top bar and no bottom bar. */
export function useAuthBars(page: PageSettings = {}): void {
  usePage({ bgClass: 'bg-light', bottomBar: false, ...page });
}
