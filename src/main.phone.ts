import { mergeApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { AppComponent } from './app/core/app.component';
import { phoneConfig } from './phone/phone.config';

// The phone build has an entry point of its own, so no web bundle can contain the native bridge.
bootstrapApplication(AppComponent, mergeApplicationConfig(appConfig, phoneConfig)).catch((error: unknown) =>
  console.error(error),
);
