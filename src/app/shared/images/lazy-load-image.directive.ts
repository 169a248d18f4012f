import { afterNextRender, computed, Directive, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { ImageKind } from '@globals/globals.variable';
import type { Id } from '@core/records';

/** Loads an image when it scrolls into view, and shows the default image of its kind if it is missing. */
@Directive({
  selector: 'img[appLazyLoadImage]',
  host: {
    loading: 'lazy',
    decoding: 'async',
    '[attr.src]': 'shown()',
    '[class.hidden-img]': 'isHidden()',
    '(error)': 'onError()',
  },
})
export class LazyLoadImageDirective {
  private readonly globalVars = inject(GlobalVars);
  private readonly image = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  readonly src = input<string | null>();
  readonly type = input<ImageKind | string>();
  readonly data = input<{ team?: { id: Id }; clubId?: Id } | null>();
  /** If false, a missing image is hidden instead of replaced. */
  readonly replace = input(true);

  private readonly hasFailed = linkedSignal({ source: this.src, computation: () => false });

  protected readonly shown = computed(() => {
    const src = this.src();
    const isMissing = !src || this.hasFailed();
    return isMissing && this.replace() ? this.globalVars.getDefaultImage(this.type(), this.data()) : src;
  });
  protected readonly isHidden = computed(() => !this.replace() && (this.hasFailed() || !this.src()));

  constructor() {
    // A server-rendered image may have failed before the error listener was attached.
    afterNextRender(() => {
      if (this.src() && this.image.complete && !this.image.naturalWidth) this.onError();
    });
  }

  protected onError(): void {
    this.hasFailed.set(true);
  }
}
