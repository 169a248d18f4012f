import { deployment } from '../src/environments/deployment.ts';

// The platform's days begin in one time zone, whatever the zone of this machine.
process.env['TZ'] = deployment.timeZone;
/** Games and trainings are at hours that the club's own clock shows. Set ZONE for a club that lies elsewhere. */
export const clubTimeZone = process.env['ZONE'] ?? deployment.timeZone;

/** The demo listens at the API URL that the application is built for. */
export const apiUrl = new URL(deployment.api.URL);
export const apiAddress = (path: string): string => apiUrl.origin + path;
export const userKey = deployment.crypto.userKey;
export const placeholderEmail = deployment.placeholderEmail;
/** All demo people share this password. */
export const demoPassword = 'club1234';
