/*
 * Shows named values as a list and draws them on a canvas with code that is loaded on demand. The
 * inputs feed `entries`, which both the list and the drawing read, so that names, values and
 * colours agree. The drawing waits for the import and is made anew whenever a signal it reads
 * changes.
 */
import { afterRenderEffect, Component, computed, inject, input, resource, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { ChartContent } from './draw-chart';

/**
 * A chart, with the same figures as a list. The list is a doughnut's legend; for other charts it is read
 * by screen readers, and shown if the chart library fails to load.
 */
@Component({
  selector: 'app-chart',
  template: `
    <ul class="plain" [class.visually-hidden]="kind() !== 'doughnut' && !library.error()">
      @for (entry of entries(); track $index) {
        <li>
          <span class="swatch" [style.background]="entry.colour"></span>
          <span class="name">{{ entry.name }}</span>
          &ngsp;<span class="amount">{{ format()(entry.value) }}</span>
        </li>
      }
    </ul>
    <div class="drawing"><canvas #canvas aria-hidden="true"></canvas></div>
  `,
  styleUrl: './chart.component.scss',
  host: { '[class]': 'kind()' },
})
export class ChartComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly translate = inject(TranslateService);

  readonly kind = input.required<ChartContent['kind']>();
  readonly points = input.required<readonly { name: string; value: number }[]>();
  /** Used in turn. */
  readonly palette = input.required<readonly string[]>();
  readonly axisTitle = input('');
  /** By default the values are amounts in minor units. */
  readonly format = input((value: number) => this.globalVars.getFormattedStringMoney(value));

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  /**
   * Has no parameters, so the import starts with the component and is not repeated when inputs
   * change.
   */
  protected readonly library = resource({ loader: () => import('./draw-chart') });

  /**
   * The colours wrap around: with a palette of 3, the entry at index 4 takes colour 4 % 3 = 1. An
   * empty palette yields no colour at all.
   */
  protected readonly entries = computed(() =>
    this.points().map(({ name, value }, index) => ({
      name: String(this.translate.instant(name)),
      value,
      colour: this.palette()[index % this.palette().length],
    })),
  );

  constructor() {
    // Runs after rendering, because `drawChart` reads the computed style of the canvas.
    afterRenderEffect((onCleanup) => {
      // Covers both a pending and a failed import. Reading the signal here also makes the effect
      // run again once the module has arrived.
      if (!this.library.hasValue()) return;
      const entries = this.entries();
      const chart = this.library.value().drawChart(this.canvas().nativeElement, {
        kind: this.kind(),
        labels: entries.map(({ name }) => name),
        values: entries.map(({ value }) => value),
        colours: entries.map(({ colour }) => colour),
        axisTitle: this.axisTitle(),
        format: this.format(),
      });
      // Chart.js refuses a canvas that another chart still uses, so the old chart must go before
      // the next run draws. The clean-up also runs when the component is destroyed.
      onCleanup(() => chart.destroy());
    });
  }
}
