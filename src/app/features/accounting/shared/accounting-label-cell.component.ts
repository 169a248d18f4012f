import { Component, computed, input } from '@angular/core';
import type { Signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The names that a club has given to codes, such as its payment configuration. */
export type CodeNames = ReadonlyMap<string, { name?: string | null }>;

/** Returns the club's own name for a code, or else the code's catalogue key. */
export const labelOf = (code: string, names?: CodeNames): string =>
  names?.get(code)?.name || `module.accounting.${code}`;

/**
 * A table cell that names a payment method or another code of the accounting. The column's `types` is a signal of
 * `CodeNames`, because a table does not wait for them.
 */
@Component({ selector: 'app-accounting-label-cell', imports: [TranslatePipe], template: '{{ label() | translate }}' })
export class AccountingLabelCell {
  readonly value = input<unknown>();
  readonly header = input<{ types?: Signal<CodeNames> }>();

  protected readonly label = computed(() => {
    const code = this.value();
    return typeof code === 'string' ? labelOf(code, this.header()?.types?.()) : '-';
  });
}
