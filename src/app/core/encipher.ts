import { cbc } from '@noble/ciphers/aes.js';
import { randomBytes } from '@noble/ciphers/utils.js';
import { pbkdf2 } from '@noble/hashes/pbkdf2.js';
import { sha512 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** An encrypted secret as it is sent: salt and initialisation vector in hexadecimal, the cipher text in Base64. */
export interface EncipheredPayload {
  salt: string;
  iv: string;
  ciphertext: string;
}

/** The platform decrypts with the same passphrase, 999 PBKDF2 rounds and AES-256 in CBC mode. */
export function encipher(text: string, passPhrase: string): EncipheredPayload {
  const salt = randomBytes(256);
  const iv = randomBytes(16);
  const key = pbkdf2(sha512, utf8ToBytes(passPhrase), salt, { c: 999, dkLen: 32 });
  const ciphertext = cbc(key, iv).encrypt(utf8ToBytes(text));
  return { salt: bytesToHex(salt), iv: bytesToHex(iv), ciphertext: btoa(String.fromCharCode(...ciphertext)) };
}
