import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { heirOf, placeOf } from './focus-heir';
import type { Place } from './focus-heir';
import { NextStep } from './next-step.service';
import { watchOpenMenu } from './open-menu';
import { OpenedPage } from './opened-page.service';

const modal = 'mat-dialog-container:not(.mdc-dialog--closing), dialog[open]';
/** How long the content that replaces a removed element may take to load, in milliseconds. No read takes longer. */
const patience = 20_000;
const retryAfter = 100;
/** Pressed alone they move nobody. Screen readers fall silent on Control. */
const modifiers = ['Alt', 'AltGraph', 'CapsLock', 'Control', 'Insert', 'Meta', 'Shift'];

/**
 * Keeps people who work by keyboard or listen where they are. Browsers drop the focus when its element is removed, so
 * the next Tab would start at the top of the page. `heirOf` tells what takes the focus instead.
 */
@Injectable({ providedIn: 'root' })
export class FocusKeeper {
  private readonly document = inject(DOCUMENT);
  private readonly nextStep = inject(NextStep);
  private readonly openedPage = inject(OpenedPage);
  private readonly router = inject(Router);

  private place: Place | null = null;
  /** The last place within the rows of a table. */
  private row: Place | null = null;
  /** Has the focus until the content that replaces a removed element has loaded. */
  private standIn: HTMLElement | null = null;
  /** The focused button was disabled, as while a form is sent. It gets the focus back. */
  private isPaused = false;
  private waitsUntil = 0;
  private retry?: ReturnType<typeof setTimeout>;

  /**
   * Call it once, in the browser, with the elements that have had the focus before, the latest last, and the address of
   * the page that was open when somebody first acted.
   */
  watch(focused: readonly HTMLElement[], address?: string): void {
    this.openedPage.start(address);
    this.nextStep.watchScrolling();
    for (const element of focused) if (element.isConnected) this.remember(element);
    if (this.isLost) this.forget();

    watchOpenMenu(this.document);
    this.document.addEventListener('focusin', ({ target }) => this.remember(target as HTMLElement));
    // Whoever clicks on no control has given the focus up, and whoever presses a key goes on from where they are.
    this.document.addEventListener('pointerup', () => this.isLost && this.forget(), true);
    this.document.addEventListener(
      'keydown',
      ({ key, repeat }) => {
        // A key that is held still belongs to the press that removed the element.
        if ((this.standIn || this.isPaused) && !repeat && !modifiers.includes(key)) this.forget();
      },
      true,
    );
    this.document.addEventListener('focusout', ({ target }) => {
      this.isPaused = (target as Element).matches(':disabled');
      if (this.isPaused) this.retryLater();
    });
    new MutationObserver(() => this.restore()).observe(this.document.body, { childList: true, subtree: true });
    this.router.events.subscribe((event) => event instanceof NavigationEnd && this.enter(event.urlAfterRedirects));
    // The first action may have opened a page before this script has loaded.
    if (this.router.navigated) this.enter(this.router.url);
  }

  private enter(address: string): void {
    if (!this.openedPage.enter(address, this.place?.element)) return;
    // Nothing on the new page takes the place of what was removed with the old one.
    this.forget();
    this.row = null;
  }

  private get isLost(): boolean {
    const { activeElement, body } = this.document;
    return !activeElement || activeElement === body || activeElement === this.standIn;
  }

  private forget(): void {
    this.place = null;
    this.standIn = null;
    this.isPaused = false;
  }

  private retryLater(): void {
    clearTimeout(this.retry);
    this.retry = setTimeout(() => this.restore(), retryAfter);
  }

  private remember(element: HTMLElement): void {
    if (element === this.standIn) return;
    this.standIn = null;
    this.isPaused = false;
    // A menu or a dialog gives the focus back to the page.
    if (element.closest('.cdk-overlay-container')) return;
    this.place = placeOf(element);
    if (this.place.rows.length) this.row = this.place;
  }

  private restore(): void {
    if (!this.isLost) return;
    if (this.router.currentNavigation()) return this.retryLater();
    const dialog = [...this.document.querySelectorAll<HTMLElement>(modal)].at(-1);
    const element = this.place?.element;
    if (dialog) dialog.focus();
    else if (element && !element.isConnected) this.passOn(this.place!);
    else if (element && this.isPaused) this.giveTo(element);
  }

  private passOn(place: Place): void {
    if (this.standIn && performance.now() > this.waitsUntil) return this.forget();
    // The menu of selected rows goes with the selection.
    const heir = heirOf(place.rows.length ? place : (this.row ?? place));
    if (heir) return this.giveTo(heir);
    this.retryLater();
    if (this.standIn?.isConnected) return;
    this.waitsUntil = performance.now() + patience;
    const left = place.around.find(({ node }) => node.isConnected)?.node;
    this.standIn = left?.closest<HTMLElement>('[tabindex]') ?? this.document.getElementById('main-content');
    this.standIn?.focus({ preventScroll: true });
  }

  private giveTo(control: HTMLElement): void {
    if (control.matches(':disabled')) this.retryLater();
    else control.focus({ preventScroll: this.nextStep.hasScrolled });
  }
}
