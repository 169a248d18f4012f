/*
 * Places the banner list in the left column, and has the column measured again once the banners
 * are there.
 */
import { Component, viewChild } from '@angular/core';
import { reloadAside } from '../aside-reload';
import { BannerListComponent } from './banner-list.component';

@Component({
  selector: 'app-banners-left',
  imports: [BannerListComponent],
  template: '<div id="banners-left"><app-banner-list position="left" /></div>',
})
export class BannersLeftComponent {
  private readonly list = viewChild.required(BannerListComponent);

  constructor() {
    // Read after rendering, when the required child exists.
    reloadAside(() => 'left', { content: () => this.list().isLoaded() });
  }
}
