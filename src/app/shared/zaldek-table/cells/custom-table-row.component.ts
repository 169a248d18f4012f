import { NgComponentOutlet } from '@angular/common';
import { Component, computed, input, reflectComponentType } from '@angular/core';
import type { Type } from '@angular/core';
import type { TableCell } from '../table-settings';

/** Places a screen's own component into a cell or a panel, with those of its inputs that it declares. */
@Component({
  selector: 'app-custom-table-row',
  imports: [NgComponentOutlet],
  template: `<ng-container *ngComponentOutlet="component() ?? null; inputs: inputs()" />`,
})
export class CustomTableRowComponent {
  readonly componentData = input.required<{ renderComponent?: Type<TableCell> }>();
  readonly rowData = input.required<object>();
  readonly value = input<unknown>();

  protected readonly component = computed(() => this.componentData().renderComponent);

  protected readonly inputs = computed(() => {
    const offered = { value: this.value(), rowData: this.rowData(), header: this.componentData() };
    const declared = this.component() && reflectComponentType(this.component()!)?.inputs;
    const names = new Set(declared?.map(({ templateName }) => templateName));
    return Object.fromEntries(Object.entries(offered).filter(([name]) => names.has(name)));
  });
}
