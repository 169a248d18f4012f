/*
 * Wraps projected items with the state of their `PublicationList` and asks that list for more. A
 * failure takes precedence over both ways of loading on, so neither the button nor the scroll
 * marker is present until a retry. The component keeps no loading state itself: everything shown
 * follows from the list's signals.
 */
import { Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { EndOfListDirective } from '@shared/feedback/end-of-list.directive';
import type { PublicationList } from './publication-list';

/** Shows the states around a list of publications or photos: loading, empty, failed, and "more". */
@Component({
  selector: 'app-list-frame',
  imports: [EndOfListDirective, LoadFailedComponent, TranslatePipe],
  template: `
    @if (list().isLoading()) {
      <div class="waiting" aria-busy="true" [hidden]="cameRendered"></div>
    } @else if (isEmpty() && !list().hasFailed()) {
      <p class="none">{{ noneText() | translate }}</p>
    }
    <ng-content />
    @if (list().hasFailed()) {
      <app-load-failed (retry)="list().retry()" />
    } @else if (hasButton()) {
      <button type="button" [disabled]="list().isLoadingMore()" (click)="list().loadMore()">
        {{ 'global.button.show_more' | translate }}
      </button>
    } @else if (!isEmpty() && !list().isComplete()) {
      <!-- Recreated for each response, so that it fires again if it is still in view. -->
      @for (response of [list().responses()]; track response) {
        <p class="foot" (appEndOfList)="scrollOn()">
          @if (list().isLoadingMore()) {
            {{ 'global.common.loading' | translate }}
          }
        </p>
      }
    }
  `,
  styleUrl: './list-frame.component.scss',
})
export class ListFrameComponent {
  readonly list = input.required<PublicationList>();
  readonly noneText = input.required<string>();
  /** Whether a button loads the next page. Otherwise scrolling does. */
  readonly hasButton = input(false);
  /**
   * Emitted when scrolling asks for more, but not when the button does, which calls the list
   * directly.
   */
  readonly scrolled = output();

  /** Server-rendered content stays visible, with no placeholder, while the list reloads for a signed-in user. */
  protected readonly cameRendered = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.childElementCount > 0;
  /**
   * Also true before the first response, so the template checks `isLoading` before it shows the
   * text for an empty list.
   */
  protected readonly isEmpty = computed(() => !this.list().publications().length);

  protected scrollOn(): void {
    // Emitted before loading starts, so a listener runs while the list still has its present
    // items.
    this.scrolled.emit();
    this.list().loadMore();
  }
}
