/*
 * Checks the records of encipher against Node's own crypto, a second implementation of the same
 * algorithms, and checks the form of salt and vector.
 */
import { encipher } from './encipher';
import type { EncipheredPayload } from './encipher';

const { createDecipheriv, pbkdf2Sync } = process.getBuiltinModule('node:crypto');

function decipher({ salt, iv, ciphertext }: EncipheredPayload, passPhrase: string): string {
  const key = pbkdf2Sync(passPhrase, Buffer.from(salt, 'hex'), 999, 32, 'sha512');
  const cipher = createDecipheriv('aes-256-cbc', key, Buffer.from(iv, 'hex'));
  return Buffer.concat([cipher.update(ciphertext, 'base64'), cipher.final()]).toString('utf8');
}

describe('encipher', () => {
  it.each(['', 'secreto', 'contraseña ñ €'])('gives a record that the platform deciphers back to "%s"', (text) => {
    const [one, other] = [encipher(text, 'phrase'), encipher(text, 'phrase')];
    expect(decipher(one, 'phrase')).toBe(text);
    // Salt and vector are random on each call, so equal inputs must not give equal cipher texts.
    // The 256 bytes of salt make 512 hexadecimal digits.
    expect(one.ciphertext).not.toBe(other.ciphertext);
    expect(one.salt).toMatch(/^[0-9a-f]{512}$/);
    expect(one.iv).toMatch(/^[0-9a-f]{32}$/);
  });
});
