import { PathLocationStrategy } from '@angular/common';
import type { LocationChangeEvent, LocationChangeListener } from '@angular/common';
import { DOCUMENT, inject, Injectable, Injector } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { entryNumber } from '@core/back-history';
import { isFailedNavigation } from './route-parameters';

/** Follows the user's steps through the browser's history, in which the router numbers its entries. */
@Injectable({ providedIn: 'root' })
export class HistorySteps {
  private readonly router = inject(Router);
  private readonly window = inject(DOCUMENT).defaultView;
  /** The entry of the page that is shown. */
  private shown = 0;
  private isReturning = false;
  private hasStarted = false;

  /** How far the browser has moved from the page that is shown. */
  get distance(): number {
    return this.entryOf(this.window?.history.state) - this.shown;
  }

  /** Call this before the first navigation. */
  watch(): void {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.hasStarted = true;
      if (event instanceof NavigationEnd) this.shown = this.entryOf(this.window?.history.state);
      if (event instanceof NavigationEnd || isFailedNavigation(event)) this.isReturning = this.distance !== 0;
    });
  }

  /**
   * Returns whether the router has nothing to do after a step, because it only leads back to the page that is shown, after
   * the router has refused another one. A step before the first navigation needs none either, which reads the address itself:
   * the router would open the page before the club is known and before anybody listens.
   */
  isDone(state: object | null | undefined): boolean {
    if (!this.hasStarted) return true;
    if (!state) {
      // A link to an anchor of the page has made a new entry, which the router does not number.
      this.window?.history.replaceState({ [entryNumber]: this.shown + 1 }, '');
      return false;
    }
    if (!this.isReturning || this.entryOf(state) !== this.shown) return false;
    this.isReturning = false;
    return true;
  }

  repeat(distance: number): void {
    this.window?.history.go(distance);
  }

  private entryOf(state: { [entryNumber]?: number } | null | undefined): number {
    return state?.[entryNumber] ?? this.shown;
  }
}

/** The browser reports a return like any other step, and the router would load the page again. */
@Injectable()
export class LocationWithoutReturns extends PathLocationStrategy {
  private readonly injector = inject(Injector);

  override onPopState(listener: LocationChangeListener): void {
    super.onPopState((event: LocationChangeEvent) => {
      // The service needs the router, which needs this class.
      if (event.type !== 'popstate' || !this.injector.get(HistorySteps).isDone(event.state)) listener(event);
    });
  }
}
