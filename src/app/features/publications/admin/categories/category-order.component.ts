import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import type { CdkDragMove } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, ElementRef, inject, Injector, signal } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { CategoryDesk } from './category-desk.service';
import { placeBy, placeOver } from './category-tree';
import type { CategoryRow, Place } from './category-tree';

/** The tree of categories, to be put in order with the pointer or with the arrow keys. */
@Component({
  selector: 'app-publication-category-order',
  imports: [CdkDrag, CdkDragHandle, MatTooltip, NgTemplateOutlet, TranslatePipe],
  templateUrl: './category-order.component.html',
  styleUrl: './category-order.component.scss',
})
export class CategoryOrderComponent {
  protected readonly desk = inject(CategoryDesk);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** Where the category that is being dragged would land. */
  protected readonly place = signal<Place | null>(null);

  protected drag({ source, pointerPosition }: CdkDragMove<CategoryRow>): void {
    const y = pointerPosition.y - window.scrollY;
    const line = document.elementFromPoint(pointerPosition.x - window.scrollX, y)?.closest<HTMLElement>('[data-id]');
    if (!line || !this.element.contains(line)) {
      this.place.set(null);
      return;
    }
    const { top, height } = line.getBoundingClientRect();
    this.place.set(placeOver(this.desk.tree(), source.data.id, line.dataset['id']!, (y - top) / height));
    // The page follows a pointer that nears its edge.
    line.scrollIntoView({ block: 'nearest' });
  }

  protected drop(source: CdkDrag<CategoryRow>): void {
    const place = this.place();
    source.reset();
    this.place.set(null);
    if (place) this.desk.move(source.data.id, place);
  }

  protected moveByKey(event: KeyboardEvent, { id }: CategoryRow): void {
    const place = placeBy(event.key, this.desk.tree(), id);
    if (!place) return;
    event.preventDefault();
    this.desk.move(id, place);
    // A line that has changed its place has lost the focus.
    const handle = () => this.element.querySelector<HTMLElement>(`[data-id="${id}"] .handle`);
    afterNextRender(() => handle()?.focus(), { injector: this.injector });
  }
}
