import { deployment } from './deployment';
import type { Environment } from './environment.type';

/** The web application for every club. */
export const environment: Environment = {
  ...deployment,
  production: true,
  app: false,
  isClub: false,
  sentryLog: false,
  sentryEnvironment: 'production',
  gamePoint: 'stadistics',
  REDSYSDEVELOP: false,
};
