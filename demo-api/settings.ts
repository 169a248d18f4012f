import { deployment } from '../src/environments/deployment.ts';

// The platform counts its days in one zone, wherever this machine stands.
process.env['TZ'] = deployment.timeZone;

/** Where the demo listens: the address that the application is built for. */
export const apiUrl = new URL(deployment.api.URL);
export const apiAddress = (path: string): string => apiUrl.origin + path;
export const userKey = deployment.crypto.userKey;
/** Every demo person signs in with it. */
export const demoPassword = 'club1234';
