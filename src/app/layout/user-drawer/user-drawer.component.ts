/*
 * Opens a native modal dialog on the application event `openDrawer` or on a swipe from the right
 * edge of the window. Both ways end in `open`, which also lets the deferred menu render, so the
 * menu is not built before the drawer is first opened. An entry chosen in the menu or a click
 * outside closes the dialog again.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { UserMenuComponent } from './user-menu.component';

/** A swipe opens the drawer if it starts within `edge` pixels of the edge and covers at least `length` pixels. */
const swipe = { edge: 24, length: 60 };

/** The side drawer on narrow screens, with the signed-in user's menu. */
@Component({
  selector: 'app-user-drawer',
  imports: [TranslatePipe, UserMenuComponent],
  template: `
    <dialog #drawer id="user-menu" [attr.aria-label]="'global.navbar.top.my_profile' | translate">
      @defer (when isWanted()) {
        <app-user-menu (chosen)="drawer.close()" />
      }
    </dialog>
  `,
  styleUrl: './user-drawer.component.scss',
  host: {
    '(click)': 'closeFromOutside($event)',
    '(document:touchstart)': 'startSwipe($event)',
    '(document:touchend)': 'endSwipe($event)',
  },
})
export class UserDrawerComponent {
  private readonly authService = inject(AuthService);
  private readonly drawer = viewChild.required<ElementRef<HTMLDialogElement>>('drawer');
  private swipeStart: Touch | null = null;
  protected readonly isWanted = signal(false);

  constructor() {
    inject(AppService).subscribe('openDrawer', () => this.open());
  }

  protected closeFromOutside({ target }: Event): void {
    const drawer = this.drawer().nativeElement;
    // A click on the backdrop has the dialog itself as its target, while one on the menu has an
    // inner element.
    if (target === drawer) drawer.close();
  }

  protected startSwipe({ touches }: TouchEvent): void {
    // In a window 400 pixels wide the finger must start beyond 376. A second finger cancels the
    // swipe.
    const isAtEdge = touches.length === 1 && touches[0].clientX > window.innerWidth - swipe.edge;
    this.swipeStart = isAtEdge && this.authService.isLoggedIn() ? touches[0] : null;
  }

  protected endSwipe({ changedTouches: [end] }: TouchEvent): void {
    if (!this.swipeStart) return;
    // Positive for a move to the left: from 390 to 320 gives 70, which opens the drawer if the
    // finger ended less than 70 pixels higher or lower.
    const across = this.swipeStart.clientX - end.clientX;
    if (across > swipe.length && across > Math.abs(this.swipeStart.clientY - end.clientY)) this.open();
    this.swipeStart = null;
  }

  private open(): void {
    this.isWanted.set(true);
    const drawer = this.drawer().nativeElement;
    if (!drawer.open) drawer.showModal();
  }
}
