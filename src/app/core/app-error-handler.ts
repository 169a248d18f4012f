import { ErrorHandler, Injectable } from '@angular/core';

@Injectable()
export class AppErrorHandler extends ErrorHandler {
  override handleError(error: unknown): void {
    // Browsers report it as an error when a layout that measures itself, as the calendar's does, needs one more frame.
    if (error instanceof Error && error.message.includes('ResizeObserver loop')) return;
    super.handleError(error);
  }
}
