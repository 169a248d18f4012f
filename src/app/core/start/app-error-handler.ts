import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { showMissingScript } from '@shared/feedback/missing-script';
import { isMissingScript } from '../page-scripts';

/** Angular's code for a `@defer` block whose script did not arrive. */
const deferFailed = /^NG0750\b/;

@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    // Browsers report it as an error when a layout that measures itself, as the calendar's does, needs one more frame.
    if (error instanceof Error && error.message.includes('ResizeObserver loop')) return;
    super.handleError(error);
    const isScriptLost = isMissingScript(error) || (error instanceof Error && deferFailed.test(error.message));
    if (isScriptLost) showMissingScript(this.injector);
  }
}
