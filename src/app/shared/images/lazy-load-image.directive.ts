import { afterNextRender, computed, Directive, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { ImageKind } from '@globals/globals.variable';
import type { Id } from '@core/records';

/** The bundled images that stand in for the default images that each club stores itself. */
const bundled: Record<string, ImageKind> = {
  user: 'teamUser',
  userClub: 'teamUser',
  player: 'teamUser',
  coach: 'teamUser',
  team: 'default',
  teamBackground: 'default',
};

/**
 * Loads an image when it scrolls into view. If it is missing, the default image of its kind takes its place, which a new
 * club may not have stored yet, or else a bundled one.
 */
@Directive({
  selector: 'img[appLazyLoadImage]',
  host: {
    loading: 'lazy',
    decoding: 'async',
    '[attr.src]': 'shown()',
    // A template's fixed `type` would stay on the element, where HTML knows none.
    '[attr.type]': 'null',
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

  private readonly failed = linkedSignal<unknown, unknown[]>({ source: this.src, computation: () => [] });
  private readonly isMissing = computed(() => !this.src() || this.failed().includes(this.src()));

  protected readonly shown = computed(() => {
    if (!this.isMissing() || !this.replace()) return this.src();
    const image = this.globalVars.getDefaultImage(this.type(), this.data());
    const substitute = bundled[this.type() ?? ''];
    return substitute && this.failed().includes(image) ? this.globalVars.getDefaultImage(substitute) : image;
  });
  protected readonly isHidden = computed(() => !this.replace() && this.isMissing());

  constructor() {
    // A server-rendered image may have failed before the error listener was attached.
    afterNextRender(() => {
      if (this.src() && this.image.complete && !this.image.naturalWidth) this.onError();
    });
  }

  /** The attribute tells which image has failed, because `shown` may have changed since the last render. */
  protected onError(): void {
    this.failed.update((failed) => [...failed, this.image.getAttribute('src')]);
  }
}
