/*
 * Places the banner list in the right column, and leaves the measuring to the surrounding
 * component.
 */
import { Component } from '@angular/core';
import { BannerListComponent } from './banner-list.component';

@Component({
  selector: 'app-banners-right',
  imports: [BannerListComponent],
  template: '<div id="banner-img"><app-banner-list position="right" /></div>',
})
export class BannersRightComponent {}
