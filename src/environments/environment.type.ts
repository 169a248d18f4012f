import type { deployment } from './deployment';

/** The settings of one build. */
export type Environment = typeof deployment & {
  /** Search engines may index, clubs' own analytics are fed, the phone's native splash is used. */
  production: boolean;
  /** Runs in the phone's web view, with the bridge to the phone's plug-ins. */
  app: boolean;
  /** Serves one club, which the host page names in its meta tag `clubId`. */
  isClub: boolean;
  sentryLog: boolean;
  sentryEnvironment: string;
  /** The tab that a game's page opens with until a game is known. */
  gamePoint: 'stadistics' | 'competition';
  /** Test switch of the card gateway's payment step. */
  REDSYSDEVELOP: boolean;
};
