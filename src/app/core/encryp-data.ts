import { environment } from '@environments/environment';
import { encipher } from './encipher';
import type { EncipheredPayload } from './encipher';

/** Enciphers a password or card data for the platform. Only lazy screens import it, as the cipher is heavy. */
export function encrypData(text: string, passPhrase: string = environment.crypto.userKey): EncipheredPayload {
  return encipher(text, passPhrase);
}
