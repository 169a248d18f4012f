import type { ValidatorFn } from '@angular/forms';
import type { UserImportResult } from '@communications/api-users.service';
import { Base64Text, UnsupportedCharacterError } from '@core/base64-text';

// Clients and billing profiles are created through the import of users.

/** The import text has one byte for each character, so a field must not hold others. */
export const importable: ValidatorFn = ({ value }) => {
  try {
    Base64Text.encode(String(value ?? ''));
    return null;
  } catch (error) {
    return { unsupported: error instanceof UnsupportedCharacterError ? error.params : {} };
  }
};

/** A line that the platform refuses comes back in a successful answer. */
export const isRefused = ({ failed, errorFormat }: UserImportResult): boolean => !!failed?.length || !!errorFormat;
