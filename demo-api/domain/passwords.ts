/*
 * Decrypts passwords sent by the client and keeps them as salted scrypt hashes. A new password
 * gets a fresh random salt, and a later check hashes the attempt with that stored salt and
 * compares the results.
 */
import { createDecipheriv, pbkdf2Sync, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { Refusal } from '../core/api.ts';
import type { Person } from '../core/store.ts';
import { demoPassword, userKey } from '../settings.ts';

/** Deciphers a password as the client sends it: salt and IV in hexadecimal, cipher text in Base64. */
export function decipher(payload: unknown): string {
  const { salt, iv, ciphertext } = (payload ?? {}) as Record<string, unknown>;
  try {
    // Salt, round count, length and digest must equal the client's, or the key won't match.
    // AES-256 needs the 32 bytes.
    const key = pbkdf2Sync(userKey, Buffer.from(String(salt), 'hex'), 999, 32, 'sha512');
    const cipher = createDecipheriv('aes-256-cbc', key, Buffer.from(String(iv), 'hex'));
    return cipher.update(String(ciphertext), 'base64', 'utf8') + cipher.final('utf8');
  } catch {
    throw new Refusal(400, 'EINVALIDPASSWORD');
  }
}

const hashOf = (password: string, salt: string) => scryptSync(password, Buffer.from(salt, 'hex'), 32);

export function setPassword(person: Person, password: string): void {
  if (!password) throw new Refusal(400, 'EINVALIDPASSWORD');
  const salt = randomBytes(16).toString('hex');
  person.password = { salt, hash: hashOf(password, salt).toString('hex') };
}

export function passwordFits(person: Person, password: string): boolean {
  if (!person.password) return false;
  // The text 'demo' in place of a hash marks an account that uses the shared demo password.
  if (person.password === 'demo') return password === demoPassword;
  return timingSafeEqual(hashOf(password, person.password.salt), Buffer.from(person.password.hash, 'hex'));
}
