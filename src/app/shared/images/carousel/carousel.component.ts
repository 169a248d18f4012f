import type { ElementRef } from '@angular/core';
import { afterNextRender, Component, computed, DestroyRef, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Shows one slide at a time; users swipe or click a bullet. The slides are the child elements:
 *
 *     <app-carousel [count]="pictures.length"><img … /><img … /></app-carousel>
 */
@Component({
  selector: 'app-carousel',
  imports: [TranslatePipe],
  template: `
    <div class="track" #track (scrollend)="settle()"><ng-content /></div>
    @if (every() && count() > 1) {
      <button
        class="pause"
        type="button"
        [attr.aria-label]="'global.state.pause' | translate"
        [attr.aria-pressed]="isPaused()"
        (click)="isPaused.set(!isPaused())"
      >
        <i class="fas" [class.fa-play]="isPaused()" [class.fa-pause]="!isPaused()" aria-hidden="true"></i>
      </button>
    }
    @if (hasBullets() && count() > 1) {
      <div class="bullets">
        @for (index of indexes(); track index) {
          <button
            type="button"
            [attr.aria-label]="index + 1 + ' / ' + count()"
            [attr.aria-current]="index === current()"
            (click)="show(index)"
          ></button>
        }
      </div>
    }
  `,
  styleUrl: './carousel.component.scss',
})
export class CarouselComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');

  readonly count = input.required<number>();
  readonly hasBullets = input(false);
  /** Milliseconds between slides, wrapping around after the last. 0 disables autoplay. */
  readonly every = input(0);

  protected readonly indexes = computed(() => Array.from({ length: this.count() }, (_, index) => index));
  protected readonly current = signal(0);
  protected readonly isPaused = signal(false);

  constructor() {
    afterNextRender(() => {
      this.settleWithoutEvent();
      if (!this.every() || this.count() < 2) return;
      this.isPaused.set(window.matchMedia('(prefers-reduced-motion: reduce)').matches);
      this.turnAround();
      const timer = setInterval(() => this.advance(), this.every());
      this.destroyRef.onDestroy(() => clearInterval(timer));
    });
  }

  protected show(index: number): void {
    const track = this.track().nativeElement;
    track.scrollTo({ left: this.slides[index].offsetLeft - track.offsetLeft, behavior: 'smooth' });
  }

  protected settle(): void {
    const { scrollLeft, clientWidth, offsetLeft } = this.track().nativeElement;
    const isInView = (slide: HTMLElement) => Math.abs(slide.offsetLeft - offsetLeft - scrollLeft) < clientWidth / 2;
    this.current.set(Math.max(this.slides.findIndex(isInView), 0));
    if (this.every() && this.count() > 1) this.turnAround();
  }

  /** Safari has had `scrollend` only since the end of 2025. Without it, scrolling is over after a pause. */
  private settleWithoutEvent(): void {
    const track = this.track().nativeElement;
    if ('onscrollend' in track) return;
    let isHeld = false;
    let pause: ReturnType<typeof setTimeout> | undefined;
    const onMove = ({ type }: Event) => {
      if (type !== 'scroll') isHeld = type === 'touchstart';
      clearTimeout(pause);
      if (!isHeld) pause = setTimeout(() => this.settle(), 150);
    };
    for (const type of ['scroll', 'touchstart', 'touchend', 'touchcancel']) {
      (track as HTMLElement).addEventListener(type, onMove, { passive: true });
    }
    this.destroyRef.onDestroy(() => clearTimeout(pause));
  }

  private get slides(): HTMLElement[] {
    return Array.from(this.track().nativeElement.children) as HTMLElement[];
  }

  /** Does not advance while paused, hovered or focused, or while the tab is hidden. */
  private advance(): void {
    const track = this.track().nativeElement;
    if (this.isPaused() || document.hidden || track.matches(':hover, :focus-within')) return;
    this.show((this.current() + 1) % this.count());
  }

  /**
   * Reorders the slides around the current one, so that there is always a next one to swipe to. The browser would follow
   * a slide that has the focus to its new place, and that would be the end of another scroll, and so on.
   */
  private turnAround(): void {
    const { slides } = this;
    if (slides.some((slide) => slide.matches(':focus-within'))) return;
    const before = Math.floor((slides.length - 1) / 2);
    slides.forEach((slide, index) => {
      slide.style.order = String((index - this.current() + before + slides.length) % slides.length);
    });
    const track = this.track().nativeElement;
    track.scrollTo({ left: before * track.clientWidth, behavior: 'instant' });
  }
}
