import { deployment } from './deployment';
import type { Environment } from './environment.type';

/** The phone application of a single club. */
export const environment: Environment = {
  ...deployment,
  production: true,
  app: true,
  isClub: true,
  sentryLog: false,
  sentryEnvironment: 'app-club-production',
  gamePoint: 'stadistics',
  REDSYSDEVELOP: false,
};
