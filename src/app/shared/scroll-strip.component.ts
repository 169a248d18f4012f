/*
 * Keeps links or tabs on one line that scrolls sideways, and brings a chosen entry into the
 * middle. `measure` compares the scroll position with the hidden width and sets the two signals
 * that control the fading and the arrows. It runs on every scroll event and whenever the box or
 * the line changes size, so `scroll` and `center` need only move the box.
 */
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { ElementRef } from '@angular/core';

/** One line of links or tabs. Where it is cut, it fades out and shows an arrow. */
@Component({
  selector: 'app-scroll-strip',
  template: `
    <div class="box" #box [class.more-left]="hidesLeft()" [class.more-right]="hidesRight()" (scroll)="measure()">
      <div class="line" #line><ng-content /></div>
    </div>
    <!-- Keyboards and screen readers reach every entry without the arrows. -->
    @if (hidesLeft()) {
      <button class="left" type="button" aria-hidden="true" tabindex="-1" (click)="scroll(-1)">
        <i class="fas fa-chevron-left"></i>
      </button>
    }
    @if (hidesRight()) {
      <button class="right" type="button" aria-hidden="true" tabindex="-1" (click)="scroll(1)">
        <i class="fas fa-chevron-right"></i>
      </button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      min-width: 0;
    }

    .box {
      --cut-left: 0;
      --cut-right: 0;
      --arrow: 20px;
      --fade: calc(var(--arrow) + 36px);

      height: 100%;
      overflow: auto hidden;
      scroll-padding-inline: var(--fade);
      scrollbar-width: none;
    }

    .more-left,
    .more-right {
      mask: linear-gradient(
        to right,
        transparent calc(var(--cut-left) * var(--arrow)),
        #000 calc(var(--cut-left) * var(--fade)),
        #000 calc(100% - var(--cut-right) * var(--fade)),
        transparent calc(100% - var(--cut-right) * var(--arrow))
      );
    }

    .more-left {
      --cut-left: 1;
    }

    .more-right {
      --cut-right: 1;
    }

    .line {
      position: relative;
      display: flex;
      width: max-content;
      height: 100%;
      align-items: center;
    }

    button {
      position: absolute;
      top: 0;
      width: 32px;
      height: 100%;
    }

    .left {
      left: 0;
      text-align: start;
    }

    .right {
      right: 0;
      text-align: end;
    }

    /* A finger moves the strip itself. */
    @media (max-width: 959.98px) {
      .box {
        --arrow: 0px;
      }

      button {
        display: none;
      }
    }
  `,
})
export class ScrollStripComponent {
  /** The position of the entry that is brought into the middle. */
  readonly centered = input(-1);

  /**
   * The visible part, which scrolls.
   */
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  /**
   * As wide as all entries together, and the element from which their offsets are measured.
   */
  private readonly line = viewChild.required<ElementRef<HTMLElement>>('line');

  protected readonly hidesLeft = signal(false);
  protected readonly hidesRight = signal(false);

  constructor() {
    // Taken here because `inject` would fail in the later callback.
    const destroyRef = inject(DestroyRef);
    // Runs again when `centered` changes, after rendering, when the entries have their places.
    afterRenderEffect(() => this.center(this.centered()));
    afterNextRender(() => {
      // The entries get wider when their font arrives.
      const sizes = new ResizeObserver(() => {
        // Centering comes first, so that the arrows are measured at the new position. The call to
        // `measure` is still needed, because a position that stays the same fires no scroll event.
        this.center(this.centered());
        this.measure();
      });
      // Observing also reports the initial sizes, which gives the first measurement. The box
      // changes with the page, the line with its entries.
      sizes.observe(this.box().nativeElement);
      sizes.observe(this.line().nativeElement);
      destroyRef.onDestroy(() => sizes.disconnect());
    });
  }

  /**
   * With 500px of content in a box of 300px, 200px are hidden: the left arrow shows beyond 10px,
   * the right one below 199px. If only 12px are hidden, the left limit drops to 6px, so that it
   * can still be reached.
   */
  protected measure(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.box().nativeElement;
    const hidden = scrollWidth - clientWidth;
    this.hidesLeft.set(hidden > 0 && scrollLeft > Math.min(10, hidden / 2));
    // Scroll positions can be fractional, hence the 1px tolerance.
    this.hidesRight.set(hidden > 0 && scrollLeft < hidden - 1);
  }

  /**
   * Moves by half the box but at least 200px: 400px in a box of 800px, 200px in one of 300px.
   */
  protected scroll(direction: 1 | -1): void {
    const box = this.box().nativeElement;
    box.scrollBy({ left: direction * Math.max(200, box.clientWidth / 2), behavior: 'smooth' });
  }

  /** Scrolls the strip alone: `scrollIntoView` would move the page as well. */
  private center(position: number): void {
    const box = this.box().nativeElement;
    // A position without an entry, such as the default -1, gives null and leaves the strip where
    // it is.
    const entry = this.line().nativeElement.children.item(position) as HTMLElement | null;
    // An entry 100px wide at 400px goes to 400 - (300 - 100) / 2 = 300 in a box of 300px. The
    // browser limits values beyond either end.
    if (entry) box.scrollLeft = entry.offsetLeft - (box.clientWidth - entry.offsetWidth) / 2;
  }
}
