const fields = ':is(input:not([type=hidden], [type=file]), textarea, select, mat-select, [contenteditable=true])';
const enabled = ':not(:disabled, [aria-disabled=true], [hidden])';
/** The last two take the whole form as their `formGroup`, and so are marked when any field is invalid. */
const wrappers = 'form, mat-form-field, app-filtered-mat-select, app-place-fields';

/** Returns the first field inside an element that can take input. */
export function firstField(container: Element): HTMLElement | null {
  return container.querySelector<HTMLElement>(fields + enabled);
}

/** Focuses the first invalid field. Of several forms in the host, the one that holds the focus is searched. */
export function focusInvalid(host: HTMLElement): void {
  const focusedForm = host.ownerDocument.activeElement?.closest('form.ng-invalid');
  const scope = focusedForm && host.contains(focusedForm) ? focusedForm : host;
  for (const invalid of scope.querySelectorAll<HTMLElement>(`.ng-invalid:not(${wrappers})`)) {
    // A group is invalid because of a control inside it, which comes later in this list.
    if (invalid.querySelector('.ng-invalid')) continue;
    const field = invalid.matches(fields) ? invalid : (firstField(invalid) ?? invalid.querySelector('button'));
    field?.focus();
    if (!field || field !== host.ownerDocument.activeElement) continue;
    // Safari shows only the field itself, and leaves the message below it behind the buttons of a dialog.
    field.closest('mat-form-field')?.scrollIntoView({ block: 'nearest' });
    return;
  }
}
