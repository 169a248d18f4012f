import { Component } from '@angular/core';

/** Says that something is on its way. A visitor's first page brings it along, so it is drawn by the style sheet alone. */
@Component({
  selector: 'app-loading-bar',
  template: '',
  host: { role: 'progressbar' },
  styles: `
    :host {
      display: block;
      overflow: hidden;
      height: 4px;
      background: color-mix(in srgb, var(--link-color) 18%, transparent);
    }

    :host::after {
      display: block;
      width: 40%;
      height: 100%;
      animation: run 1.3s ease-in-out infinite;
      background: var(--link-color);
      content: '';
    }

    @keyframes run {
      from {
        translate: -100%;
      }

      to {
        translate: 250%;
      }
    }
  `,
})
export class LoadingBarComponent {}
