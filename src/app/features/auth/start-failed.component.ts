import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { AppInitService } from '@core/start/app-init.service';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';

/** Offers to try again if the club failed to load at start-up; otherwise it shows nothing. */
@Component({
  selector: 'app-start-failed',
  imports: [LoadFailedComponent, SpinnerComponent],
  template: `
    @if (isRetrying()) {
      <app-spinner size="small" />
    } @else if (hasFailed) {
      <app-load-failed (retry)="retry()" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    app-load-failed {
      justify-content: center;
    }
  `,
})
export class StartFailedComponent {
  private readonly appInitService = inject(AppInitService);
  private readonly document = inject(DOCUMENT);

  protected readonly hasFailed = this.appInitService.isUnanswered;
  protected readonly isRetrying = signal(false);

  /** Everything depends on the club, so the page reloads. It asks first, since a reload while offline loses the page. */
  protected async retry(): Promise<void> {
    this.isRetrying.set(true);
    await this.appInitService.initializeApp();
    if (this.appInitService.isUnanswered) this.isRetrying.set(false);
    else this.document.location.reload();
  }
}
