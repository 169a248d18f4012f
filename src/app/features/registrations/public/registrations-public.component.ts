import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { showInAside } from '@layout/general-layout/aside-widget';
import { usePage } from '@layout/use-page';
import { RegistrationBasket } from '../basket/registration-basket.service';
import { RegistrationPublicWidgetComponent } from '../basket/registration-public-widget.component';
import { RunningSignUp } from '../sign-up/running-sign-up.service';

/** Hosts the pages of a sign-up. The basket lasts until the visitor leaves them. */
@Component({
  selector: 'app-registrations-public',
  imports: [RouterOutlet],
  providers: [RegistrationBasket],
  template: '<router-outlet />',
  styles: `
    :host {
      display: flex;
      flex-direction: column;

      /* A short page still has its fixed summary at the foot of a phone. */
      @media (max-width: 959.98px) {
        min-height: calc(100dvh - 56px - 2 * var(--space-4));
      }
    }
  `,
})
export class RegistrationsPublicComponent {
  constructor() {
    const basket = inject(RegistrationBasket);
    usePage({ layout: 'inscriptions', title: 'global.title.inscriptions' });
    usePage(() => ({ bottomBar: !basket.inscriptions().length }));
    // The last answer may come after the visitor has gone back to the list.
    inject(RunningSignUp)
      .finished.pipe(takeUntilDestroyed())
      .subscribe(() => basket.empty());
    showInAside(RegistrationPublicWidgetComponent);
  }
}
