/*
 * Embeds a video's player in an iframe and stops playback when it leaves the view. The address is
 * computed from the video and the page's host name, and without one no iframe is rendered. After
 * the first render an IntersectionObserver watches the iframe until the component is destroyed.
 */
import type { ElementRef } from '@angular/core';
import { afterNextRender, Component, computed, DestroyRef, inject, input, viewChild } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { PageAddress } from '@core/services/page-address.service';
import { playerAddress } from '../publication';
import type { PublicationVideo } from '../publication';

/** A video in its provider's player. It stops when it is scrolled out of view. */
@Component({
  selector: 'app-publication-video',
  template: `
    @if (address(); as address) {
      <iframe
        #frame
        allowfullscreen
        loading="lazy"
        referrerpolicy="strict-origin-when-cross-origin"
        [title]="name()"
        [src]="address"
      ></iframe>
    }
  `,
  styles: `
    :host {
      display: block;
      aspect-ratio: 16 / 9;
      background: #0d1016;
    }

    iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export class PublicationVideoComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly host = inject(PageAddress).hostname;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  readonly video = input.required<PublicationVideo>();
  readonly name = input('');

  /**
   * The template binds this as the iframe's src, for which Angular demands a value marked as a
   * trusted resource URL, not a plain string.
   */
  protected readonly address = computed(() => {
    const address = playerAddress(this.video(), this.host);
    return address && this.globalVars.sanitizeUrl(address);
  });

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const frame = this.frame()?.nativeElement;
      if (!frame) return;
      // An observer also reports right after it starts, even for a frame out of view. Without this
      // flag that first report would reload the player. For the reports false, true, false, only
      // the third one reloads it.
      let wasSeen = false;
      const observer = new IntersectionObserver((changes) => {
        // Several changes may arrive in one call, and the last is the current state.
        const { isIntersecting } = changes.at(-1)!;
        // A third-party player cannot be controlled from here, so the iframe is reloaded to stop playback.
        if (wasSeen && !isIntersecting) frame.src = frame.getAttribute('src')!;
        wasSeen = isIntersecting;
      });
      observer.observe(frame);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
