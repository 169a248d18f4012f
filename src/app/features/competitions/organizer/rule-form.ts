import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ScoringRuleRecord } from '@core/records';
import { requiredText } from '@shared/forms/controls';

const points = /^-?\d{1,3}$/;
const score = /^\d{1,3}$/;

/** The numbers of a rule in use are locked, so the form's value then holds the name alone. */
export function ruleForm(rule?: ScoringRuleRecord) {
  const number = (value: number | undefined, pattern: RegExp) =>
    new FormControl(
      { value, disabled: !!rule && !rule.deleteable },
      { nonNullable: true, validators: [Validators.required, Validators.pattern(pattern)] },
    );
  return new FormGroup({
    name: requiredText(rule?.name, Validators.maxLength(20)),
    winPoints: number(rule?.winPoints, points),
    drawPoints: number(rule?.drawPoints, points),
    losePoints: number(rule?.losePoints, points),
    notShowedPoints: number(rule?.notShowedPoints, points),
    showedScore: number(rule?.showedScore, score),
    notShowedScore: number(rule?.notShowedScore, score),
  });
}
