/*
 * Builds the form of a scoring rule, picks its fields from a record and locks its numbers. The
 * form and `ruleValues` must list the same fields.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ScoringRuleRecord } from '@core/records';
import { requiredText, setEnabled } from '@shared/forms/controls';

/**
 * Allows -999 to 999, while `score` starts at 0. A fraction such as 1.5 fails on its dot.
 */
const points = /^-?\d{1,3}$/;
const score = /^\d{1,3}$/;

export function ruleForm() {
  // `required` is needed as well, because the pattern validator lets an empty value pass.
  const number = (pattern: RegExp) =>
    new FormControl<number | undefined>(undefined, {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern(pattern)],
    });
  return new FormGroup({
    name: requiredText('', Validators.maxLength(20)),
    winPoints: number(points),
    drawPoints: number(points),
    losePoints: number(points),
    notShowedPoints: number(points),
    showedScore: number(score),
    notShowedScore: number(score),
  });
}

/** Returns the fields of a rule that its form holds. */
export const ruleValues = (rule: ScoringRuleRecord) => {
  const { name, winPoints, drawPoints, losePoints, notShowedPoints, showedScore, notShowedScore } = rule;
  return { name, winPoints, drawPoints, losePoints, notShowedPoints, showedScore, notShowedScore };
};

/** The numbers of a rule in use are locked. */
export function lockNumbers(form: ReturnType<typeof ruleForm>, isInUse: boolean): void {
  // Takes the name out, so it stays editable whatever the state of the rule.
  const { name: _, ...numbers } = form.controls;
  for (const control of Object.values(numbers)) setEnabled(control, !isInUse);
}
