import { deployment } from './deployment';
import type { Environment } from './environment.type';

/** The web application of a single club. */
export const environment: Environment = {
  ...deployment,
  production: true,
  app: false,
  isClub: true,
  sentryLog: false,
  sentryEnvironment: 'club-production',
  gamePoint: 'stadistics',
  REDSYSDEVELOP: false,
};
