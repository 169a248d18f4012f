import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { RegistrationView } from '../registration/registration-tab';
import type { FormerParts } from './former-parts';

export interface OpeningQuestion {
  title: string;
  parts: FormerParts;
  /** Whether the opener can lead to where the parts are changed. */
  hasLinks: boolean;
}

/** Either the registration may be shown, or the user wants to change something first. */
export type OpeningAnswer = 'show' | Exclude<RegistrationView, 'edit'>;

export const openOpeningQuestion = dialogOpener<OpeningQuestion, OpeningAnswer>(
  async () => (await import('./opening-question.component')).OpeningQuestionComponent,
);
