import { deployment } from './deployment';
import type { Environment } from './environment.type';

/** The web application for every club, as developers run it. Builds replace this file, see angular.json. */
export const environment: Environment = {
  ...deployment,
  production: false,
  app: false,
  isClub: false,
  sentryLog: false,
  sentryEnvironment: 'development',
  gamePoint: 'stadistics',
  REDSYSDEVELOP: false,
};
