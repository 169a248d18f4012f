/*
 * Checks `rightsOn` against real AuthService and ClubsService instances, with club 1 as the
 * current one. Each row signs in a person with a single role, or nobody, and lists the rights
 * expected on one of the sample posts.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { Me, RoleCode } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import type { PublicationRecord } from './publication';
import { rightsOn } from './rights';

/**
 * Only the three fields that `rightsOn` reads are given, hence the cast below. Person 7 is the one
 * who signs in.
 */
const posts = {
  'their own post': { userId: '7', clubId: '1', languageId: '11' },
  "another person's post": { userId: '8', clubId: '1', languageId: '11' },
  "the club's post": { userId: null, clubId: '1', languageId: '11' },
  "the club's post without a language": { userId: null, clubId: '1', languageId: null },
  "another club's post": { userId: null, clubId: '2', languageId: '21' },
};

describe('rightsOn, in club 1', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([]), provideTranslateService()] });
    TestBed.inject(ClubsService).setClubId('1');
  });
  // Keeps stored state from one case out of the next.
  afterEach(() => localStorage.clear());

  // The club in a row is the one the role belongs to, not the current one: ADM of club 2 gets
  // nothing here, while SDM of club 2 still counts as staff.
  it.each<[RoleCode | null, string, keyof typeof posts, string[]]>([
    [null, '', "the club's post", []],
    ['PLA', '1', 'their own post', ['canDelete', 'canEdit']],
    ['PLA', '1', "another person's post", []],
    ['PLA', '1', "the club's post", []],
    ['EDI', '1', 'their own post', ['canDelete', 'canEdit']],
    ['EDI', '1', "another person's post", ['canDelete']],
    ['EDI', '1', "the club's post", ['canPin', 'canDelete', 'canEdit', 'canTranslate']],
    ['ADM', '1', "the club's post without a language", ['canPin', 'canDelete', 'canEdit']],
    ['ADM', '1', "another club's post", ['canPin', 'canDelete', 'canTranslate']],
    ['ADM', '2', "the club's post", []],
    ['SDM', '2', "another person's post", ['canDelete']],
  ])('role %s of club %s on %s', (code, clubId, post, expected) => {
    const auth = TestBed.inject(AuthService);
    if (code) auth.updateMe({ user: { id: '7', roles: [{ code, clubId }] } as Me });
    const rights = rightsOn(posts[post] as PublicationRecord, auth, '1');
    // Keeps the names of granted rights in the order `rightsOn` returns them, so the expected
    // lists must follow that order.
    expect(Object.entries(rights).flatMap(([right, isGranted]) => (isGranted ? [right] : []))).toEqual(expected);
  });
});
