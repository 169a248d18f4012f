/*
 * Hands the page id from the route to the form and takes the form's stored title back as the title
 * of the page. The router keeps this component when only the id changes, so the id is a signal,
 * and tracking by it replaces the form.
 */
import { Component, DOCUMENT, inject, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { usePage } from '@layout/use-page';
import { plainTitle } from '../content-page';
import { PageFormComponent } from './page-form.component';

@Component({
  selector: 'app-wordpress-admin-pages-basic-edit',
  imports: [PageFormComponent],
  template: `
    <!-- Each page gets a form of its own. -->
    @for (id of [pageId()]; track id) {
      <app-page-form verb="global.button.save_changes" [pageId]="id" />
    }
  `,
})
export default class WordpressAdminPagesBasicEditComponent {
  protected readonly pageId = toSignal(inject(ActivatedRoute).params.pipe(map((params): string => params['pageId'])), {
    requireSync: true,
  });
  private readonly form = viewChild(PageFormComponent);

  constructor() {
    const document = inject(DOCUMENT);
    // The function is read again once the form has its record; until then, or if the title has no
    // plain text, the translation key stands in.
    usePage(() => ({
      title: plainTitle(this.form()?.page.stored()?.title ?? '', document) || 'module.wordpress.edit_page',
      customLink: null,
      bottomBar: false,
    }));
  }
}
