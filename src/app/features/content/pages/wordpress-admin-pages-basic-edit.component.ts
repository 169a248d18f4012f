import { Component, DOCUMENT, inject } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { decodeHTML } from '@shared/text/decode-html';
import { PageFormComponent } from './page-form.component';
import type { PageFields } from './page-form.component';

@Component({
  selector: 'app-wordpress-admin-pages-basic-edit',
  imports: [LoadStateComponent, PageFormComponent],
  template: `
    @if (page.hasValue()) {
      <app-page-form verb="global.button.save_changes" [page]="page.value()" [send]="update" />
    } @else {
      <app-load-state [of]="page" />
    }
  `,
})
export class WordpressAdminPagesBasicEditComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly document = inject(DOCUMENT);
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });

  protected readonly page = rxResource({
    params: () => String(this.params()['pageId']),
    stream: ({ params: id }) =>
      this.apiWordpressService.getPageNative(id).pipe(
        map(({ page }) => ({
          id: String(page.ID),
          title: decodeHTML(page.post_title, this.document),
          status: page.post_status,
          content: page.post_content,
        })),
      ),
  });

  protected readonly update = (fields: PageFields) =>
    this.apiWordpressService.updatePage(this.page.value()!.id, fields);

  constructor() {
    usePage(() => ({
      title: this.page.hasValue() ? this.page.value().title : 'module.wordpress.edit_page',
      customLink: null,
      bottomBar: false,
    }));
  }
}
