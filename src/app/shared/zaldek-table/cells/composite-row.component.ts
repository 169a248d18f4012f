import { Component, computed, input } from '@angular/core';
import { valueOf } from '../table-settings';

/** Shows several fields of a record, joined by spaces. */
@Component({ selector: 'app-composite-row', template: `{{ text() }}` })
export class CompositeRowComponent {
  readonly keys = input<readonly string[]>([]);
  readonly value = input.required<object>();
  /** Any new value reads the fields again, which a screen may have changed in place. */
  readonly revision = input<unknown>();

  protected readonly text = computed(() => {
    this.revision();
    const parts = this.keys().map((key) => valueOf(this.value(), key));
    return parts.filter(Boolean).join(' ') || '-';
  });
}
