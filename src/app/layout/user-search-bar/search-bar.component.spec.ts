/*
 * Drives the search box through the DOM, with the API replaced by a testing backend that the test
 * answers by hand. It covers a text that is too short, a request overtaken by a later one, an
 * empty answer, leaving the list, and opening a person in a tab. The steps share one component, so
 * each starts from what the previous one left.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { SearchBarComponent } from './search-bar.component';

it('lists the people of the text typed last and opens the chosen one in a tab', async () => {
  TestBed.configureTestingModule({
    providers: [provideRouter([]), provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
  });
  const http = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(SearchBarComponent);
  const element: HTMLElement = fixture.nativeElement;
  TestBed.tick();
  const type = async (text: string) => {
    const box = element.querySelector('input')!;
    box.value = text;
    box.dispatchEvent(new Event('input'));
    TestBed.tick();
    // `match` also takes the requests off the backend's open list, so a later call does not return
    // them again.
    return http.match(({ url }) => url.includes('/topSearch'));
  };

  expect(await type('an')).toEqual([]);
  const [early] = await type('ana');
  const [late] = await type('anac');
  // The search for "anac" unsubscribes from the one for "ana", which aborts its request.
  expect(early.cancelled).toBe(true);
  late.flush([]);
  await fixture.whenStable();
  expect(element.querySelector('.none')).not.toBeNull();
  // The new focus target is the component's host, which lies outside the element that listens, so
  // the search is cleared.
  element.querySelector('button')!.dispatchEvent(new FocusEvent('focusout', { bubbles: true, relatedTarget: element }));
  await fixture.whenStable();
  expect(element.querySelector('.none')).toBeNull();

  const [request] = await type('ana');
  const user = {
    id: '7',
    username: 'ana',
    firstName: 'Ana',
    lastName: 'Ruiz',
    secondSurname: null,
    birthdate: '2010-03-05',
  };
  request.flush([user]);
  await fixture.whenStable();
  const row = element.querySelector<HTMLElement>('li button')!;
  expect(row.textContent?.replace(/\s+/g, ' ').trim()).toBe('Ana Ruiz 05/03/2010');

  // Replaces the navigation, so that the test ends at the tab event.
  vi.spyOn(TestBed.inject(GlobalVars), 'navigate').mockResolvedValue(true);
  const tabs: unknown[] = [];
  TestBed.inject(AppService).subscribe('addNewTab', (tab) => tabs.push(tab));
  row.click();
  // Opening is asynchronous, so the event may come some time after the click.
  await vi.waitFor(() => expect(tabs).toHaveLength(1));
  const url = './user/ana/general';
  expect(tabs).toMatchObject([
    { title: 'Ana Ruiz', type: 'user', data: user, url, renderComponent: expect.any(Function) },
  ]);
  expect(element.querySelector('li')).toBeNull();
});
