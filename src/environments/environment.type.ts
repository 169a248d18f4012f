import type { deployment } from './deployment';

/** The settings of one build. */
export type Environment = typeof deployment & {
  /** Enables search engine indexing, the clubs' own analytics and the phone's native splash screen. */
  production: boolean;
  /** Runs in the phone's web view, with the bridge to the phone's plug-ins. */
  app: boolean;
  /** Serves a single club, set by the `clubId` meta tag of the host page. */
  isClub: boolean;
  sentryLog: boolean;
  sentryEnvironment: string;
  /** The game page's default tab until a game is loaded. */
  gamePoint: 'stadistics' | 'competition';
  /** The card gateway's test mode flag. */
  REDSYSDEVELOP: boolean;
};
