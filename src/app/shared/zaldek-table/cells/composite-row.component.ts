import { Component, computed, input } from '@angular/core';
import { valueOf } from '../table-settings';

/** Several members of a record, side by side. */
@Component({ selector: 'app-composite-row', template: `{{ text() }}` })
export class CompositeRowComponent {
  readonly keys = input<readonly string[]>([]);
  readonly value = input.required<object>();

  protected readonly text = computed(() => {
    const parts = this.keys().map((key) => valueOf(this.value(), key));
    return parts.filter(Boolean).join(' ') || '-';
  });
}
