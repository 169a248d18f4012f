import { afterNextRender, DOCUMENT, inject, Injectable, Injector } from '@angular/core';
import { pathOf } from '@core/back-history';
import { ClubsService } from '@core/services/clubs.service';
import { TranslationService } from '@core/services/translation.service';

/** How long the name of a page may take to load, in milliseconds. No read takes longer. */
const patience = 20_000;
/** A page may name itself a moment after it has opened. */
const naming = 300;

/**
 * Gives a page that opens the focus, on its `main` element, unless the page has chosen a field, and has its title read
 * out. A list that shows again gets the focus where it was left.
 */
@Injectable({ providedIn: 'root' })
export class OpenedPage {
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly translationService = inject(TranslationService);

  /** Null until the first page has opened, which the browser announces itself. */
  private path: string | null = null;
  /** Where each page was left, by its path. */
  private readonly leftAt = new Map<string, HTMLElement>();
  private readonly name = this.document.createElement('div');

  /** Takes the address of the page that has opened before, if there is one. */
  start(address?: string): void {
    this.name.className = 'visually-hidden';
    this.name.ariaLive = 'polite';
    this.document.body.append(this.name);
    if (address) this.path = pathOf(address);
  }

  /** Call it after each navigation, with the element that had the focus. Returns whether another page has opened. */
  enter(address: string, focused?: HTMLElement): boolean {
    // Filters and the steps of a form change only what follows the path.
    const [path, left] = [pathOf(address), this.path];
    this.path = path;
    if (path === left || left === null) return false;
    // Whoever left through a menu starts at the page's head again.
    if (focused?.closest('main')) this.leftAt.set(left, focused);
    else this.leftAt.delete(left);
    const before = this.document.activeElement;
    this.name.textContent = '';
    afterNextRender(
      () => {
        const { activeElement } = this.document;
        // A submenu that closes only after the page has opened gives the focus back to its button.
        const isMoved = activeElement !== before && !activeElement?.matches('[popovertarget]');
        const isChosen = isMoved || !!activeElement?.closest('main *, .cdk-overlay-container');
        if (!isChosen || !activeElement?.checkVisibility() || activeElement === this.document.body) this.focus(path);
        // After a change of language, the title stays in the former one until the texts have loaded.
        void this.translationService.whenSettled().then(() => this.tellName(path, performance.now() + patience));
      },
      { injector: this.injector },
    );
    return true;
  }

  private focus(path: string): void {
    const left = this.leftAt.get(path);
    const target = left?.checkVisibility() ? left : this.document.getElementById('main-content');
    target?.focus({ preventScroll: true });
    for (const [page, element] of this.leftAt) if (!element.isConnected) this.leftAt.delete(page);
  }

  /** Until its record has loaded, a page may bear the club's name alone, which tells nobody where they are. */
  private tellName(path: string, latest: number): void {
    setTimeout(() => {
      if (path !== this.path) return;
      const { title } = this.document;
      if (title === this.clubsService.getClubPublicName() && performance.now() < latest) this.tellName(path, latest);
      else this.name.textContent = title;
    }, naming);
  }
}
