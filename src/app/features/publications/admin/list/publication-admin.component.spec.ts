/*
 * Renders the publication list in its dashboard form against a fake HTTP backend, and checks both
 * the request it sends and the reduced table it draws.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import PublicationAdminComponent from './publication-admin.component';

it('lists on the dashboard the latest publications alone, with their menus', async () => {
  TestBed.configureTestingModule({
    providers: [provideRouter([]), provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
  });
  // The club must be set before the component asks for data, because its id is part of the
  // expected URL.
  TestBed.inject(ClubsService).setClubData({ id: '1' } as ClubRecord);
  const fixture = TestBed.createComponent(PublicationAdminComponent);
  // Set before the first tick, so that the very first request already asks for 5 rows.
  fixture.componentRef.setInput('homePage', true);
  TestBed.tick();
  const http = TestBed.inject(HttpTestingController);
  const request = http.expectOne(({ url }) => url.endsWith('/clubs/1/filter/tableModel/Publication'));
  expect(request.request.body).toMatchObject({ limit: 5, offset: 0 });
  const row = {
    ...{ id: '7', publicationMasterId: '7', languageId: '11', relatedPublications: [], clubId: '1', active: true },
    info: '<div class="title">Cena</div>',
  };
  // The count of 12 exceeds the single row sent, as when more publications exist than the
  // dashboard shows.
  request.flush({ rows: [row], count: 12 });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  expect(element.querySelector('tbody tr')?.textContent).toContain('Cena');
  // One row gives one button, the one for its menu.
  expect(element.querySelectorAll('tbody button')).toHaveLength(1);
  expect(element.querySelector('.select-cell, .sort, app-table-buttons button')).toBeNull();
});
