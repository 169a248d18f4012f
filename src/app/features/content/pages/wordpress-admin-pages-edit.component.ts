/*
 * Takes the page id from the route, requests the address of the editor for it and loads that
 * address in a frame. While the request runs or after it has failed, there is no value and the
 * load state takes the frame's place.
 */
import { Component, inject } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SafePipe } from '@shared/text/safe.pipe';

/** Shows the content site's own editor of a page-builder page. Saving happens inside the frame. */
@Component({
  selector: 'app-wordpress-admin-pages-edit',
  imports: [LoadStateComponent, SafePipe, TranslatePipe],
  template: `
    @if (editor.hasValue()) {
      <iframe
        id="iframeWordpressEditor"
        [title]="'module.wordpress.advanced_editor' | translate"
        [src]="editor.value().url | safe: 'resourceUrl'"
      ></iframe>
    } @else {
      <app-load-state [of]="editor" />
    }
  `,
  styles: `
    iframe {
      display: block;
      width: 100%;
      height: max(400px, 100dvh - 240px);
      border: 0;
    }
  `,
})
export default class WordpressAdminPagesEditComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  /**
   * Route parameters emit as soon as they are subscribed to, which `requireSync` depends on: it
   * would throw otherwise, and in return the signal is never undefined.
   */
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });

  /**
   * A new page id drops the request under way and starts another, so a late answer for the
   * previous page cannot end up in the frame.
   */
  protected readonly editor = rxResource({
    params: () => String(this.params()['pageId']),
    stream: ({ params: id }) => this.apiWordpressService.getEditPageUrl(id),
  });

  constructor() {
    usePage({ title: 'module.wordpress.advanced_editor', customLink: null });
  }
}
