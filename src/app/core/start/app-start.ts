import type { ApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app.component';
import { ignoreUnreadPresses } from './unread-presses';
import { nextTask } from '../next-task';
import { importPatiently } from '../page-scripts';

/** Starts the application of every build. If that fails, the host page offers to reload. */
export function startApplication(config: ApplicationConfig): void {
  // Until this stands there, the host page takes each error of a script for a failed start.
  Object.assign(globalThis, { importPatiently });
  ignoreUnreadPresses(document);

  const start = nextTask().then(() => bootstrapApplication(AppComponent, config));
  start.catch((error: unknown) => {
    console.error(error);
    // As if this script had been lost.
    document.querySelector('script[type=module][src]')?.dispatchEvent(new Event('error'));
  });
}
