import type { PersonPart } from '@communications/api-users.service';

/** What the pages that open first read of a person. Their routes name it, so that the guard reads it with the person. */
export const personParts = {
  general: ['documentation', 'address', 'club', 'userCategory'],
  userAccount: ['club'],
  personalData: ['documentation', 'address', 'club'],
  contact: ['address', 'club'],
} satisfies Record<string, PersonPart[]>;
