import { Directive, DOCUMENT, inject, output } from '@angular/core';
import type { WritableResource } from '@angular/core';
import { from } from 'rxjs';
import type { ObservableInput } from 'rxjs';

/** Emits when the user comes back to this tab, such as from the one where a notice's link has led to. */
@Directive({ selector: '[appCameBack]', host: { '(document:visibilitychange)': 'tell()' } })
export class CameBackDirective {
  private readonly document = inject(DOCUMENT);

  readonly appCameBack = output();

  protected tell(): void {
    if (this.document.visibilityState === 'visible') this.appCameBack.emit();
  }
}

/** Reads what an open form chooses from again. The form stays as it is meanwhile, and also if that fails. */
export function readChoicesAgain<T>(list: WritableResource<T | undefined>, load: ObservableInput<T>): void {
  from(load).subscribe({ next: (value) => list.set(value), error: () => undefined });
}
