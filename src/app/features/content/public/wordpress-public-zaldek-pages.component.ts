/*
 * Loads the page named in the route and derives the rest from that one answer: title, description,
 * and either the page's HTML or the URL of a builder page. An answer without a page and a 404
 * error both count as missing, which sets the status of a server response and starts the search
 * for a redirection. Clicks on links inside the content are handed to the app's own link opening.
 */
import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  effect,
  inject,
  PendingTasks,
  RESPONSE_INIT,
  untracked,
  ViewEncapsulation,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { errorStatus } from '@core/requests/api-error';
import { leftOutPhoto } from '@core/left-out-photo';
import { servedResource } from '@core/served';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { GlobalVars } from '@globals/globals.variable';
import { LanguageGuard } from '@layout/guards/language.guard';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SelfSizingFrameComponent } from '@shared/frames/self-sizing-frame.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { HtmlDirective } from '@shared/text/html.directive';
import { SafePipe } from '@shared/text/safe.pipe';
import { descriptionOf, isBuilderPage, plainTitle } from '../content-page';

/** Shows one of the club's web pages in the language in use. */
@Component({
  selector: 'app-wordpress-public-zaldek-pages',
  imports: [AppLinkDirective, HtmlDirective, LoadStateComponent, SafePipe, SelfSizingFrameComponent, TranslatePipe],
  templateUrl: './wordpress-public-zaldek-pages.component.html',
  styleUrl: './wordpress-public-zaldek-pages.component.scss',
  // The styles must reach the page's own HTML.
  encapsulation: ViewEncapsulation.None,
  host: { '(click)': 'followLink($event)' },
})
export class WordpressPublicZaldekPagesComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly languageGuard = inject(LanguageGuard);
  private readonly pendingTasks = inject(PendingTasks);
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  /**
   * It is null in the browser, where there is no response to set a status on, so each write checks
   * for it first.
   */
  private readonly response = inject(RESPONSE_INIT, { optional: true });
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });

  private readonly languageId = computed(() => this.clubsService.getLanguageInUse()?.id);
  /**
   * `load` uses only the page id; the language is included so that the parameters differ once the
   * visitor switches it.
   */
  protected readonly answer = servedResource('page', {
    params: () => ({ pageId: String(this.params()['pageId']), languageId: this.languageId() }),
    load: ({ pageId }) => this.apiWordpressService.getPage(pageId),
  });

  /**
   * Null covers an answer still on its way, a failed one and one without a page; `isMissing` tells
   * them apart. `hasValue()` comes first because reading the value of a failed resource throws.
   * The result has either `url` or `html`, never both.
   */
  protected readonly page = computed(() => {
    if (!this.answer.hasValue() || !this.answer.value().page) return null;
    const { page, url } = this.answer.value();
    const content = page.post_content ?? '';
    return {
      title: plainTitle(page.post_title ?? '', this.document),
      description: descriptionOf(content, this.document),
      ...(isBuilderPage(content) ? { url } : { html: content }),
    };
  });
  /**
   * Only an answer without a page or a 404 error counts. Another failure, such as a 500, leaves
   * this false, so a passing fault neither marks the page as missing nor redirects the reader.
   */
  protected readonly isMissing = computed(() =>
    this.answer.hasValue() ? !this.page() : errorStatus(this.answer.error()) === 404,
  );

  constructor() {
    usePage(() => ({ title: this.page()?.title }));
    // `untracked` keeps signals that are read while setting the tags from becoming dependencies,
    // so the effect runs again only for another page.
    effect(() => {
      const page = this.page();
      if (page) untracked(() => this.setMeta(page.title, page.description));
    });
    effect(() => {
      if (!this.isMissing()) return;
      // The status is set before the search, so it already holds if no redirection is found.
      if (this.response) this.response.status = 404;
      // The pending task makes server rendering wait for the search and the navigation after it;
      // without it the response could leave before either has finished.
      void this.pendingTasks.run(() => this.followRedirection());
    });
    // This runs in the browser only, and just once, so content that still contains `leftOutPhoto`
    // after the reload does not cause another.
    afterNextRender(() => {
      const content = this.answer.hasValue() ? this.answer.value().page?.post_content : null;
      if (content?.includes(leftOutPhoto)) this.answer.reload();
    });
  }

  /** Links keep their `href`, so the keyboard, a middle click and crawlers work as usual. */
  protected followLink(event: MouseEvent): void {
    // The click may land on an image or bold text within a link, so the search climbs to the link
    // around it. Links outside `.page-content` do not match and keep their usual behaviour.
    const link = (event.target as Element).closest('.page-content a[href]');
    // `button` is 0 for the main button. With another button or a modifier key the browser acts by
    // itself, for example by opening a new tab.
    if (!link || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    // `getAttribute` gives the address as written, whereas the `href` property would give it
    // resolved to an absolute one. The selector above demands the attribute, so it is not null.
    this.globalVars.openHyperLink(link.getAttribute('href')!);
  }

  /** The club may have named another page in place of a deleted one. */
  private async followRedirection(): Promise<void> {
    // The address is copied before the wait, because `router.url` changes with each navigation and
    // is compared with this copy afterwards.
    const { url } = this.router;
    const redirection = await this.languageGuard.findRedirection(url);
    // The reader may have gone on meanwhile.
    if (!redirection || this.router.url !== url) return;
    // Replacing the history entry keeps the Back button from returning to the missing page, which
    // would redirect the reader again.
    const hasOpened = await this.router.navigateByUrl(redirection, { replaceUrl: true });
    // The new page is missing as well, unless another navigation leads on from there.
    if (!hasOpened && this.response && !this.router.currentNavigation()) this.response.status = 404;
  }

  private setMeta(title: string, description: string): void {
    this.seoNamesService.setMeta({ title, description, image: this.imagesService.seoImage(), url: this.router.url });
  }
}
