/*
 * Starts the application with the shared configuration alone, without the phone's providers.
 */
import { appConfig } from './app/app.config';
import { startApplication } from './app/core/start/app-start';

startApplication(appConfig);
