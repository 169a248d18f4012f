/*
 * Shows the news of the category that the category service holds on creation. One list object
 * loads the publications and reports its state to the frame, while the cards inside draw them in
 * columns.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { CategoryService } from '@core/services/category.service';
import { usePage } from '@layout/use-page';
import { ListFrameComponent } from '../feed/list-frame.component';
import { PublicationCardsComponent } from '../feed/publication-cards.component';
import { PublicationList } from '../feed/publication-list';

/** The news of a category. */
@Component({
  selector: 'app-category-all',
  imports: [ListFrameComponent, PublicationCardsComponent],
  template: `
    <app-list-frame noneText="module.category.no_publications" [list]="list">
      <app-publication-cards [publications]="list.publications()" [hasColumns]="true" />
    </app-list-frame>
  `,
})
export class CategoryAllComponent {
  /**
   * Created in a field initializer, because the list injects its own services and needs an
   * injection context.
   */
  protected readonly list = new PublicationList();

  constructor() {
    const categoryService = inject(CategoryService);
    // The id is read once, so a later change in the service does not reopen the list.
    this.list.open({ type: 'categoryLabel', id: categoryService.getCategoryId() });
    usePage({ bottomItem: 'category' });
    categoryService.setMeta(inject(Router).url);
  }
}
