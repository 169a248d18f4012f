import type { Injector } from '@angular/core';
import type { ConfirmDialogData } from './confirm-dialog/confirm-questions';
import { openConfirmDialog } from './open-dialogs';

/** What a question says besides its own text. */
const wordsOf = ({ warning = '', option }: ConfirmDialogData) =>
  [warning, ...Object.values(option?.values ?? {})].join('');

/**
 * Asks about what `read` returns, and again if there is something else to say once the user has agreed, because a question
 * may stand for long. Returns what was read last, or null if the user does not agree or there is nothing to ask about.
 * Whoever knows its warning and option already, or "" for none, is not asked before there are others.
 */
export async function confirmUntilKnown<Present>(
  injector: Injector,
  read: () => Promise<Present | null>,
  questionOf: (present: Present) => ConfirmDialogData,
  known?: string,
): Promise<Present | null> {
  const present = await read();
  const question = present && questionOf(present);
  if (!question || known === wordsOf(question)) return present;
  const agrees = await openConfirmDialog(injector, question);
  return agrees ? confirmUntilKnown(injector, read, questionOf, wordsOf(question)) : null;
}
