/*
 * Runs the push service on a fake phone and Angular's HTTP testing backend. One test follows a
 * token from the phone's stream into the requests that carry it, across a sign-out; the other
 * follows a tapped message to its broadcast.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, of } from 'rxjs';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { Phone } from '@core/services/phone.service';
import { PushMessagingService } from './push-messaging.service';

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
  });
});

afterEach(() => localStorage.clear());

it('registers a renewed token for the clubs of the present session only', async () => {
  const tokens = new BehaviorSubject('first');
  TestBed.inject(Phone).pushTokens = () => tokens;
  const service = TestBed.inject(PushMessagingService);
  // `match` also removes what it returns from the open requests, so a call yields only those sent
  // since the last one.
  const registered = () =>
    TestBed.inject(HttpTestingController)
      .match(() => true)
      .map(({ request: { body } }) => `${body.deviceToken} ${body.clubId}`);

  await service.getToken('3');
  await service.deleteToken('3');
  // The second '9' sends the known token again, hence the Set below, but the service stores that
  // club once and renews it once.
  for (const club of ['8', '9', '9']) await service.getToken(club);
  expect(new Set(registered())).toEqual(new Set(['first 3', 'first 8', 'first 9']));
  tokens.next('second');
  expect(registered()).toEqual(['second 8', 'second 9']);
});

it('opens a tapped message that names no club in the current one', () => {
  TestBed.inject(Phone).pushMessages = () => of({ tapped: true, redirection: '/games/5' });
  TestBed.inject(ClubsService).setClubId('3');
  // `of` emits inside `onNotifications`, so the spy must exist before that call.
  const broadcast = vi.spyOn(TestBed.inject(AppService), 'broadcast');
  TestBed.inject(PushMessagingService).onNotifications();
  expect(broadcast).toHaveBeenCalledWith('setClubId', { id: '3', url: '/games/5' });
});
