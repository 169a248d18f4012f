import { DestroyRef, effect, inject, Injectable, InjectionToken, untracked } from '@angular/core';
import type { Provider } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { LayoutName } from '@core/page-layouts';
import { AppService } from '@core/services/app.service';

/** What a screen wants around it. A field that is left out or undefined comes from the shell, else from the defaults. */
export interface PageSettings {
  /** The side columns. It has no default: if no open screen names one, the current layout stays. */
  layout?: LayoutName;
  /** A translation key or a text. Without one the top bar shows the club's image. */
  title?: string;
  /** "club" or an image URL. */
  image?: string | null;
  bgClass?: 'bg-primary' | 'bg-light' | 'bg-dark' | 'transparent';
  /** Shows a back button that follows the history. */
  backLink?: boolean;
  /** The back button goes to this URL instead of following the history. */
  customBackLink?: string;
  /** The back button leads one step back within the screen. */
  stepBack?: (() => void) | null;
  /** A plain link that replaces the back button. Null removes the one that a shell has set. */
  customLink?: string | null;
  /** The screen's own action at the right of the top bar. */
  rightLink?: string | null;
  rightIcon?: string | null;
  /** Hides the profile button. */
  blockProfile?: boolean;
  /** The percentage reached in a form with steps. */
  completed?: number | null;
  /** The key of the highlighted item of the bottom bar. */
  bottomItem?: string;
  /** False hides the bottom bar. */
  bottomBar?: boolean;
}

const defaults: Required<Omit<PageSettings, 'layout'>> = {
  title: '',
  image: null,
  bgClass: 'bg-primary',
  backLink: true,
  customBackLink: '',
  stepBack: null,
  customLink: null,
  rightLink: null,
  rightIcon: null,
  blockProfile: false,
  completed: null,
  bottomItem: '',
  bottomBar: true,
};

const IS_EMBEDDED = new InjectionToken<boolean>('IS_EMBEDDED');

/** Add this to the `providers` of a host, such as a record tab, whose inner screens must leave the bars alone. */
export const provideEmbeddedScreens = (): Provider => ({ provide: IS_EMBEDDED, useValue: true });

/**
 * Sets the layout and the bars for as long as the calling screen is open. Call it in the constructor.
 *
 * A child screen overrides its shell field by field, and the shell's values return when the child closes, so nothing
 * is left over from the previous page. Pass a function for values that depend on inputs or arrive later: it runs again
 * when a signal that it reads changes, and may return null to set nothing. The screen of a record tab, which names its
 * record in the top bar, passes `evenIfEmbedded`.
 */
export function usePage(page: PageSettings | (() => PageSettings | null), { evenIfEmbedded = false } = {}): void {
  if (!evenIfEmbedded && inject(IS_EMBEDDED, { optional: true, skipSelf: true })) return;
  const openPages = inject(OpenPages);
  const screen = Symbol();
  inject(DestroyRef).onDestroy(() => openPages.remove(screen));
  if (typeof page !== 'function') return openPages.set(screen, page);
  // Takes its place now, so that it stays between its shell and its children.
  openPages.set(screen, {});
  effect(() => {
    const settings = page() ?? {};
    untracked(() => openPages.set(screen, settings));
  });
}

/** The settings of the open screens, outermost first. */
@Injectable({ providedIn: 'root' })
class OpenPages {
  private readonly appService = inject(AppService);
  private readonly globalVars = inject(GlobalVars);
  private readonly pages = new Map<symbol, PageSettings>();
  private layout?: LayoutName;

  set(screen: symbol, settings: PageSettings): void {
    // The layout can also be changed over the bus, so a screen that opens always announces its own.
    if (settings.layout !== this.pages.get(screen)?.layout) this.layout = undefined;
    this.pages.set(screen, settings);
    this.apply();
  }

  remove(screen: symbol): void {
    this.pages.delete(screen);
    this.apply();
  }

  private apply(): void {
    const fields = [...this.pages.values()].flatMap(Object.entries).filter(([, value]) => value !== undefined);
    const settings: PageSettings = Object.fromEntries(fields);
    const { layout, bottomItem, bottomBar, ...top } = { ...defaults, ...settings };
    if (layout && layout !== this.layout) this.appService.broadcast('setLayout', { t: layout });
    this.layout = layout;
    Object.assign(this.globalVars.navbarTop, top);
    Object.assign(this.globalVars.navbarBottom, { activeItem: bottomItem, status: bottomBar });
  }
}
