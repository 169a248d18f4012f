import { Component, input, reflectComponentType, viewChild, ViewContainerRef } from '@angular/core';
import type { ComponentRef, OnChanges, Type } from '@angular/core';
import type { TableCell } from '../table-settings';

/** Shows a screen's own component in a cell or a panel, and sets those of the table's inputs that it declares. */
@Component({ selector: 'app-custom-table-row', template: `<ng-container #outlet />` })
export class CustomTableRowComponent implements OnChanges {
  readonly componentData = input.required<{ renderComponent?: Type<TableCell> }>();
  readonly rowData = input.required<object>();
  readonly value = input<unknown>();
  /** Any new value redraws the component, which then shows what was changed inside its row or its value. */
  readonly revision = input<unknown>();

  private readonly outlet = viewChild.required('outlet', { read: ViewContainerRef });
  private cell?: ComponentRef<TableCell>;

  ngOnChanges(): void {
    const type = this.componentData().renderComponent;
    const isRedraw = type === this.cell?.componentType;
    if (!isRedraw) {
      this.outlet().clear();
      this.cell = type && this.outlet().createComponent(type);
    }
    if (this.cell) this.setInputs(this.cell, isRedraw);
  }

  private setInputs(cell: ComponentRef<TableCell>, isRedraw: boolean): void {
    const offered: Record<string, unknown> = {
      value: this.value(),
      rowData: this.rowData(),
      header: this.componentData(),
    };
    for (const { templateName: name } of reflectComponentType(cell.componentType)?.inputs ?? []) {
      if (!(name in offered)) continue;
      const value = offered[name];
      // An input ignores the record that it already holds, so it gets a stand-in first. Creating the component again
      // would also redraw it, but would drop the keyboard focus and close its menu.
      if (isRedraw && typeof value === 'object' && value) cell.setInput(name, Object.create(value));
      cell.setInput(name, value);
    }
  }
}
