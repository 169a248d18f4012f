/*
 * Checks that an entry made from a game is placed by its hour when the date has one, and as an
 * all-day entry otherwise.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { GameRecord } from '@core/records';
import { EntrySources, provideEntrySources } from './entry-sources.service';

// In the second row, 23:00 UTC on 9 March is already midnight of 10 March one hour east of UTC.
// Such a midnight counts as "no hour yet", so the expected day is the 10th.
it.each([
  ['2040-03-10T17:30:00.000Z', { start: '2040-03-10T17:30:00.000Z' }],
  ['2040-03-09T23:00:00.000Z', { start: '2040-03-10', allDay: true }],
])('a game at %s stands in the calendar at its hour, or on its day if it has none yet', (date, place) => {
  TestBed.configureTestingModule({
    providers: [
      provideEntrySources(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      provideTranslateService(),
    ],
  });
  // The team names only feed the title, which `toMatchObject` leaves unchecked, as it does `end`.
  const game = { id: '5', date, status: 'pending', localTeam: { name: 'Faro' }, visitorTeam: { name: 'Puerto' } };
  expect(TestBed.inject(EntrySources).gameEntry(game as GameRecord)).toMatchObject(place);
});
