import { appConfig } from './app/app.config';
import { startApplication } from './app/core/app-start';

startApplication(appConfig);
