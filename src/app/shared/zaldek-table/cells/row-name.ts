import { _IdGenerator } from '@angular/cdk/a11y';
import { computed, Directive, inject } from '@angular/core';
import type { Signal } from '@angular/core';

/** A row that tells the controls in it which elements show its name. */
export abstract class NamedRow {
  /** The ids of those elements, separated by spaces. */
  abstract readonly nameIds: Signal<string>;
}

/**
 * Adds the name of the row to the name of a button, link or checkbox in it: "Actions Ana Ruiz". Without this a screen
 * reader lists the same name once per row. Outside a row it changes nothing.
 */
@Directive({ selector: '[appNamedAfterRow]', host: { '[id]': 'id', '[attr.aria-labelledby]': 'names()' } })
export class NamedAfterRowDirective {
  private readonly row = inject(NamedRow, { optional: true });
  protected readonly id = inject(_IdGenerator).getId('row-control-');
  protected readonly names = computed(() => this.row && `${this.id} ${this.row.nameIds()}`);
}
