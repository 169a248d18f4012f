import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { AppComponent } from './app/core/app.component';
import { importPatiently } from './app/core/page-scripts';

Object.assign(globalThis, { importPatiently });

bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => {
  console.error(error);
  // The page then offers to reload, as it does when this script is lost.
  document.querySelector('script[type=module][src]')?.dispatchEvent(new Event('error'));
});
