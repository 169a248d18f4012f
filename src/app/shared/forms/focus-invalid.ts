/** Takes whoever sends an incomplete form to the first field that needs something. */
export function focusInvalid(form: HTMLElement): void {
  const fields = 'input.ng-invalid, textarea.ng-invalid, mat-select.ng-invalid, mat-checkbox.ng-invalid input';
  form.querySelector<HTMLElement>(fields)?.focus();
}
