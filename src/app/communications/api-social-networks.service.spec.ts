/*
 * Checks which address a share opens, by replacing `window.open` with a stub and reading the query
 * parameters of the address it receives. Each test passes an action to `share`, which sets up the
 * injector, stores a club, runs the action and returns the parameters as an object, or null if no
 * window was opened. The network's own host and path are not compared.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ApiSocialNetworksService } from './api-social-networks.service';

describe('sharing on social networks', () => {
  const share = (act: (client: ApiSocialNetworksService) => void, page = '/es', clubUrl = 'https://club.example') => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), { provide: Router, useValue: { url: page } }],
    });
    // The club has to be stored before the action runs, because `sharePublication` takes the
    // site's address from it.
    TestBed.inject(ClubsService).setClubData({ id: '1', clubUrl } as ClubRecord);
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    act(TestBed.inject(ApiSocialNetworksService));
    const address = open.mock.calls[0]?.[0];
    return address ? Object.fromEntries(new URL(address).searchParams) : null;
  };
  // Links from `shareCategory` start with the running app's origin, not with the club's `clubUrl`.
  const site = location.origin;

  it('shares the page of a publication', () => {
    const shared = share((client) => client.sharePublication('55', 'twitter', '¡50 % & más!', 'club'));
    expect(shared).toEqual({ url: 'https://club.example/es/publication/55', text: '¡50 % & más!', via: 'club' });
  });

  // The last page also ends in `/album`, but "Cantera" is no media kind, so neither its link nor
  // its text becomes that of an album.
  it.each([
    ['Fotos', '/es/club/1/media/photos?pos=0', { url: `${site}/club/1/media/photos`, text: 'Fotos' }],
    ['Fotos', '/es/club/1/media/photos/album?pos=0', { url: `${site}/club/1/media/photos/album`, text: 'Álbumes' }],
    ['Cantera', '/es/category/cantera/album', { url: `${site}/club/1/category/cantera`, text: 'Cantera' }],
  ])('shares the media page "%s" as seen on %s', (kind, page, expected) => {
    expect(share((client) => client.shareCategory('1', kind, 'twitter', 'cantera'), page)).toEqual(expected);
  });

  it('opens nothing for a network without a share page', () => {
    expect(share((client) => client.sharePublication('55', 'instagram'))).toBeNull();
  });
});
