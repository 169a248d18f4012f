/*
 * Checks in one continuous scenario which picture and name the side column shows. Each step starts
 * from the state the step before it left: first a person, then the club with ever different image
 * records, and last a forced reload of the pictures.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { BannersService } from '@core/services/banners.service';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { NavbarVerticalComponent } from './navbar-vertical.component';

const person = { userFullName: 'Ana Ruiz', userPage: '/user/ana', imageLogoUrl: '/ana.jpg' };

it('shows the person whose pages are open, else the club, each with its latest picture', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
  const bus = TestBed.inject(AppService);
  const banners = TestBed.inject(BannersService);
  // A user page that is already open replies to the new column's event.
  bus.subscribe('onLoadNavbar', () => bus.broadcast('userPage', person));
  // The column asks for an open user page in its constructor, so the replying subscriber has to be
  // in place before this line.
  const fixture = TestBed.createComponent(NavbarVerticalComponent);
  const picture = async () => {
    // Signal changes reach the DOM only with the next rendering, so the address is read after
    // that.
    await fixture.whenStable();
    return fixture.nativeElement.querySelector('img').getAttribute('src');
  };
  expect(await picture()).toBe('/ana.jpg');
  expect(fixture.nativeElement.textContent).toContain('Ana Ruiz');

  // The page tells of its person's new picture itself. An upload that ends late may be of somebody else.
  banners.broadcast('newImage', { type: 'user', image: '/of-another.jpg', userId: '2' });
  expect(await picture()).toBe('/ana.jpg');

  bus.broadcast('noUserPage', {});
  const clubs = TestBed.inject(ClubsService);
  clubs.setClubData({ id: '1', name: 'CD Faro' } as ClubRecord);
  // Without any `clubImages` the column falls back to the bar logo, here a transparent picture.
  expect(await picture()).toMatch(/clubTransparent\.png$/);
  expect(fixture.nativeElement.textContent).toContain('CD Faro');
  clubs.setClubData({ id: '1', name: 'CD Faro', clubImages: { navbar: '4' } } as ClubRecord);
  expect(await picture()).toMatch(/navbar\.png\?v=4$/);
  clubs.setClubData({ id: '1', name: 'CD Faro', clubImages: { navbarApp: '5' } } as ClubRecord);
  // A `navbarApp` record makes the column use its own picture, with the record's value 5 as
  // version.
  expect(await picture()).toMatch(/navbarApp\.png\?v=5$/);
  bus.broadcast('changeImages');
  // The record still says 5, so only the new `reload` number makes the browser fetch the picture
  // again.
  expect(await picture()).toMatch(/navbarApp\.png\?reload=\d+$/);
});
