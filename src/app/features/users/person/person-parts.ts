import type { PersonPart } from '@communications/api-users.service';

/** What the card and the pages that open first read of a person. Their routes name it, so that the guard reads it. */
export const personParts = {
  card: ['club'],
  general: ['documentation', 'address', 'club', 'userCategory'],
  userAccount: ['club'],
  personalData: ['documentation', 'address', 'club'],
  contact: ['address', 'club'],
} satisfies Record<string, PersonPart[]>;
