import { afterRenderEffect, Component, computed, input, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import type { IFrameComponent, IFrameOptions } from 'iframe-resizer';
import { SafePipe } from '../text/safe.pipe';

const options: IFrameOptions = {
  log: false,
  inPageLinks: true,
  sizeHeight: true,
  heightCalculationMethod: 'max',
  // Scrolling stays on for a page that is taller than the fixed height.
  scrolling: true,
  warningTimeout: 0,
};

/** Shows a page of another site at its full height. A page that does not report its height gets a fixed one. */
@Component({
  selector: 'app-self-sizing-frame',
  imports: [SafePipe],
  // The resizer trusts the origin that it found at its start, so each URL gets a frame of its own.
  template: `
    @for (url of urls(); track url) {
      <iframe #frame [id]="frameId()" [title]="name()" [src]="url | safe: 'resourceUrl'"></iframe>
    }
  `,
  styles: `
    :host,
    iframe {
      display: block;
      width: 100%;
    }

    iframe {
      height: 720px;
      border: 0;
    }
  `,
})
export class SelfSizingFrameComponent {
  readonly url = input.required<string>();
  /** The frame's accessible name. */
  readonly name = input.required<string>();
  readonly frameId = input.required<string>();

  protected readonly urls = computed(() => [this.url()]);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  constructor() {
    afterRenderEffect((onCleanup) => {
      const frame = this.frame()?.nativeElement;
      if (!frame) return;
      // Without the resizer the frame keeps its fixed height.
      const attached = this.attach(frame).catch(() => undefined);
      onCleanup(() => void attached.then((resized) => resized?.iFrameResizer?.removeListeners()));
    });
  }

  private async attach(frame: HTMLIFrameElement): Promise<IFrameComponent | undefined> {
    const { default: resize } = await import('iframe-resizer/js/iframeResizer');
    if (!frame.isConnected) return undefined;
    const checkOrigin = [new URL(frame.src).origin];
    return resize({ ...options, checkOrigin }, frame)[0];
  }
}
