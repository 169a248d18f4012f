import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  DoughnutController,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  Tooltip,
} from 'chart.js';
import type { ChartConfiguration } from 'chart.js';

// Only the parts in use are registered, so that the rest of the library stays out of the chunk.
Chart.register(DoughnutController, LineController, BarController, ArcElement, LineElement, PointElement, BarElement);
Chart.register(CategoryScale, LinearScale, Tooltip);

export interface ChartContent {
  kind: 'doughnut' | 'line' | 'bar';
  labels: string[];
  values: number[];
  colours: string[];
  /** The title of the axis of values. */
  axisTitle: string;
  format: (value: number) => string;
}

export function drawChart(canvas: HTMLCanvasElement, content: ChartContent): { destroy(): void } {
  const { kind, labels, values, colours, axisTitle, format } = content;
  // A canvas does not follow the style sheet, nor the colours that people force on their device.
  const { color, fontFamily } = getComputedStyle(canvas);
  Chart.defaults.font.family = fontFamily;
  const valueAxis = {
    beginAtZero: true,
    title: { display: !!axisTitle, text: axisTitle, color },
    ticks: { color, precision: 0, maxTicksLimit: 6, callback: (value: string | number) => format(Number(value)) },
  };
  const nameAxis = { grid: { display: false }, ticks: { color } };
  const configuration: ChartConfiguration = {
    type: kind,
    data: {
      labels,
      datasets: [
        kind === 'line'
          ? { data: values, borderColor: colours[0], backgroundColor: colours[0], pointRadius: 4 }
          : { data: values, backgroundColor: colours, maxBarThickness: 56 },
      ],
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      indexAxis: kind === 'bar' ? 'y' : 'x',
      scales: { doughnut: {}, line: { x: nameAxis, y: valueAxis }, bar: { x: valueAxis, y: nameAxis } }[kind],
      plugins: { tooltip: { callbacks: { label: ({ raw }) => format(Number(raw)) } } },
    },
  };
  return new Chart(canvas, configuration);
}
