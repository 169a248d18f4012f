import { LiveAnnouncer } from '@angular/cdk/a11y';
import {
  afterNextRender,
  Component,
  DestroyRef,
  inject,
  Injector,
  input,
  SecurityContext,
  ViewEncapsulation,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { NavigationSkipped, NavigationStart, Router } from '@angular/router';
import type { OnSameUrlNavigation } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import PhotoSwipe from 'photoswipe';
import { first, firstValueFrom, tap } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { AppService } from '@core/services/app.service';
import { PageAddress } from '@core/services/page-address.service';
import { Phone } from '@core/services/phone.service';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { saveFile } from '@shared/save-file';

/** An image with its caption and links, as HTML. */
export interface PhotoSlide {
  html: string;
}

/** The full-screen image viewer. It opens when it is rendered, and broadcasts when the user closes it. */
@Component({
  selector: 'app-image-photo-swipe',
  template: '',
  styleUrl: './image-photo-swipe.component.scss',
  // The viewer creates its own elements at the end of the body, where scoped styles would not reach.
  encapsulation: ViewEncapsulation.None,
})
export class ImagePhotoSwipeComponent {
  private readonly announcer = inject(LiveAnnouncer);
  private readonly appService = inject(AppService);
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly pageAddress = inject(PageAddress);
  private readonly phone = inject(Phone);
  private readonly router = inject(Router);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly translate = inject(TranslateService);

  readonly images = input.required<readonly PhotoSlide[]>();
  /** The slide to begin with, counted from 0. */
  readonly indexImage = input(0);

  private viewer?: PhotoSwipe;
  private latestWheel = -Infinity;
  /** Resolves once the viewer's own history entry has been popped. */
  private isBack?: Promise<unknown>;

  constructor() {
    this.globalVars.navbarTop.blockProfile = true;
    afterNextRender(() => this.open());
    inject(DestroyRef).onDestroy(() => this.viewer?.destroy());
  }

  private open(): void {
    const viewer = new PhotoSwipe({
      dataSource: this.images().map(({ html }) => ({
        html: this.sanitizer.sanitize(SecurityContext.HTML, html) ?? '',
      })),
      index: this.indexImage(),
      bgOpacity: 0.95,
      showHideAnimationType: 'none',
      closeTitle: this.text('global.common.close'),
      zoomTitle: this.text('global.common.zoom'),
      arrowPrevTitle: this.text('global.common.previous_photo'),
      arrowNextTitle: this.text('global.common.next_photo'),
    });
    this.viewer = viewer;
    viewer.on('uiRegister', () => this.addButtons(viewer));
    viewer.on('contentAppend', ({ content }) =>
      content.element?.querySelector('[download]')?.setAttribute('aria-label', this.text('global.button.download')),
    );
    viewer.on('wheel', ({ originalEvent }) => this.followWheel(viewer, originalEvent));
    viewer.on('bindEvents', () => viewer.events.add(viewer.element, 'click', (event) => this.followLink(event)));
    viewer.on('change', () => this.leaveOutHidden(viewer));
    viewer.on('destroy', () => this.onClosed());
    viewer.init();
    // The first photo is read out with the viewer itself.
    viewer.on('change', () => this.tellPhoto(viewer));
    viewer.element?.setAttribute('aria-label', this.text('global.common.photos'));
    // The viewer describes its parts to screen readers in English only.
    for (const part of viewer.element?.querySelectorAll('[aria-roledescription]') ?? [])
      part.removeAttribute('aria-roledescription');
    this.isBack = this.closeByWayBack(viewer);
  }

  /** The previous and the next photo wait beside the window, where nobody would see the focus. */
  private leaveOutHidden(viewer: PhotoSwipe): void {
    for (const { el, slide } of viewer.mainScroll.itemHolders) el.inert = slide !== viewer.currSlide;
  }

  /** The focus stays on the button or the viewer, so nobody would hear that there is another photo. */
  private tellPhoto(viewer: PhotoSwipe): void {
    const title = viewer.currSlide?.container.querySelector('.title')?.textContent ?? '';
    void this.announcer.announce(`${title} ${viewer.currIndex + 1} / ${viewer.getNumItems()}`);
  }

  /** A sideways scroll shows the next photo, any other closes the viewer. One movement of the fingers sends many events. */
  private followWheel(viewer: PhotoSwipe, { deltaX, deltaY, timeStamp }: WheelEvent): void {
    if (!deltaX && !deltaY) return;
    const isNewMovement = timeStamp - this.latestWheel > 200;
    this.latestWheel = timeStamp;
    if (!isNewMovement) return;
    if (Math.abs(deltaX) <= Math.abs(deltaY)) viewer.close();
    else if (deltaX > 0) viewer.next();
    else viewer.prev();
  }

  /** Makes the browser's back button close the viewer without reloading the page under it. */
  private closeByWayBack(viewer: PhotoSwipe): Promise<unknown> {
    // The router deprecates changing this at run time, but has no replacement for a single entry of the history.
    const settings: { onSameUrlNavigation: OnSameUrlNavigation } = this.router;
    const { onSameUrlNavigation } = settings;
    settings.onSameUrlNavigation = 'ignore';
    window.history.pushState(window.history.state, '');
    let isOver = false;
    viewer.on('close', () => {
      if (!isOver) window.history.back();
    });
    return firstValueFrom(
      this.router.events.pipe(
        first((event) => event instanceof NavigationSkipped || event instanceof NavigationStart),
        tap(() => {
          isOver = true;
          settings.onSameUrlNavigation = onSameUrlNavigation;
          viewer.close();
        }),
      ),
    );
  }

  private text(key: string): string {
    return this.translate.instant(key);
  }

  private addButtons(viewer: PhotoSwipe): void {
    viewer.ui?.registerElement({
      name: 'share',
      title: this.text('global.common.share'),
      order: 8,
      isButton: true,
      html: '<i class="fas fa-share-nodes" aria-hidden="true"></i>',
      onClick: () => void this.share(viewer),
    });
    // An iPhone shows only videos in full screen.
    if (!document.fullscreenEnabled) return;
    viewer.ui?.registerElement({
      name: 'fullscreen',
      title: this.text('global.common.full_screen'),
      order: 9,
      isButton: true,
      html: '<i class="fas fa-expand" aria-hidden="true"></i>',
      onClick: () =>
        void (document.fullscreenElement ? document.exitFullscreen() : viewer.element?.requestFullscreen()),
    });
  }

  /** Shares the page that the image belongs to, or else the current page. */
  private async share(viewer: PhotoSwipe): Promise<void> {
    const link = viewer.currSlide?.container.querySelector<HTMLAnchorElement>('.publication-info a');
    const path = link?.getAttribute('href');
    const url = this.pageAddress.originWithPort + (path ? this.globalVars.setLanguageInUrl(path) : this.router.url);
    try {
      await this.phone.share(null, '', url).catch(() => navigator.share({ url }));
    } catch (error) {
      // The user has dismissed the share dialog.
      if ((error as Error).name === 'AbortError') return;
      const copied = navigator.clipboard?.writeText(url) ?? Promise.reject(new Error('There is no clipboard'));
      const failure = { default: { text: 'global.alert.not_copied', values: { text: url } } };
      if (await attempt(this.injector, copied, failure)) showSuccess(this.injector, 'global.alert.text_copied');
    }
  }

  /** Opens internal links without a full page load. */
  private followLink(event: Event): void {
    const link = (event.target as Element).closest('a');
    const address = link?.getAttribute('href');
    if (address && link?.hasAttribute('download')) {
      event.preventDefault();
      void this.save(address, link.download || address.split('/').at(-1)!);
    }
    if (!address?.startsWith('/')) return;
    event.preventDefault();
    this.viewer?.close();
    void this.isBack?.then(() => this.globalVars.navigate(address));
  }

  /** Fetches the image first, because browsers open a cross-origin URL instead of downloading it. */
  private async save(address: string, name: string): Promise<void> {
    try {
      const copy = await this.globalVars.getImageToDownload(address);
      saveFile(copy, name);
    } catch {
      showFailure(this.injector, 'global.state.load_failed');
    }
  }

  private onClosed(): void {
    this.viewer = undefined;
    this.apiPublicationImagesService.broadcast('modalClosed', {});
    this.appService.broadcast('openModal', { open: false, imagesModal: [], imagePointer: 0 });
    setTimeout(() => (this.globalVars.navbarTop.blockProfile = false), 20);
  }
}
