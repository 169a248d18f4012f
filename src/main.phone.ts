import { mergeApplicationConfig } from '@angular/core';
import { appConfig } from './app/app.config';
import { startApplication } from './app/core/start/app-start';
import { phoneConfig } from './phone/phone.config';

// The phone build has an entry point of its own, so no web bundle can contain the native bridge.
startApplication(mergeApplicationConfig(appConfig, phoneConfig));
